#include "engine/walk/install.h"

void InstallWalk() {}
