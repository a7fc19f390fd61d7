#include "field/install.h"

void InstallField() {}
