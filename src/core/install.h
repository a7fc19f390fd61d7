#pragma once

void InstallCore();
