#include "catalog/install.h"

#include "catalog/deal_sheet.h"
#include "engine/base/templates/template_binder.h"

void InstallCatalog() { RegisterComponents<DealSheet>(); }
