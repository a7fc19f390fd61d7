#pragma once

void RegisterMapEvents();
