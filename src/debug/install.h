#pragma once

void InstallDebug();
