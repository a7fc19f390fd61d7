#pragma once

void InstallBlacksmith();
