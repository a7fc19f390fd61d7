#pragma once

void InstallTitle();
