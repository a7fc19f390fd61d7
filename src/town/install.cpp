#include "town/install.h"

void InstallTown() {}
