#include "debug/install.h"

void InstallDebug() {}
