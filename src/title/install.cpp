#include "title/install.h"

#include "engine/base/templates/template_binder.h"
#include "title/eula_manager.h"
#include "title/title_manager.h"

void InstallTitle() { RegisterComponents<EulaManager, TitleActive, TitleManager>(); }
