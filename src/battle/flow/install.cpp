#include "battle/flow/install.h"

void InstallBattle() {}
