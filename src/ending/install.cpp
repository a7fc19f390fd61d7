#include "ending/install.h"

void InstallEnding() {}
