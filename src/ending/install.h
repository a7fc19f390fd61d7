#pragma once

void InstallEnding();
