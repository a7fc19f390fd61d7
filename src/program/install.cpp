#include "program/install.h"

#include "battle/flow/install.h"
#include "battle/rules/install.h"
#include "blacksmith/install.h"
#include "catalog/install.h"
#include "core/install.h"
#include "creation/install.h"
#include "debug/install.h"
#include "ending/install.h"
#include "engine/stage/install.h"
#include "engine/walk/install.h"
#include "field/install.h"
#include "menu/install.h"
#include "panels/install.h"
#include "saving/install.h"
#include "script/install.h"
#include "start/install.h"
#include "title/install.h"
#include "town/install.h"
#include "ui/install.h"

void InstallAll() {
    InstallStage();
    InstallCore();
    InstallUi();
    InstallSaving();
    InstallScript();
    InstallTitle();
    InstallStart();
    InstallWalk();
    InstallBattleRules();
    InstallPanels();
    InstallCatalog();
    InstallField();
    InstallBattle();
    InstallTown();
    InstallBlacksmith();
    InstallMenu();
    InstallCreation();
    InstallEnding();
    InstallDebug();
}
