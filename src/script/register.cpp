#include "script/register.h"

void RegisterScriptComponents() {}
