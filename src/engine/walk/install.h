#pragma once

void InstallWalk();
