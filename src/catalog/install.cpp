#include "catalog/install.h"

void InstallCatalog() {}
