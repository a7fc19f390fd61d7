#include "catalog/install.h"

#include "catalog/deal_sheet.h"
#include "engine/base/template_binder.h"

void InstallCatalog() { RegisterComponents<DealSheet>(); }
