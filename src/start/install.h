#pragma once

void InstallStart();
