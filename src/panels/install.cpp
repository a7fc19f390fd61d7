#include "panels/install.h"

void InstallPanels() {}
