#pragma once

void RegisterFieldHud();
