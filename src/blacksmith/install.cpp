#include "blacksmith/install.h"

void InstallBlacksmith() {}
