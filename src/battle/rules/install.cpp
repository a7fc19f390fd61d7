#include "battle/rules/install.h"

void InstallBattleRules() {}
