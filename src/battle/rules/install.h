#pragma once

// Sets the ports through which statistics learn about the running battle.
void InstallBattleRules();
