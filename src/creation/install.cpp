#include "creation/install.h"

void InstallCreation() {}
