#include "menu/install.h"

void InstallMenu() {}
