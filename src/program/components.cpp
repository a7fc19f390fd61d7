#include "program/components.h"

#include "core/ports.h"
#include "core/register.h"
#include "engine/stage/components.h"
#include "saving/m_save_load.h"
#include "script/register.h"
#include "start/loading_sequence.h"
#include "start/register.h"
#include "title/register.h"
#include "ui/register.h"

void RegisterAllComponents() {
    RegisterStageComponents();
    RegisterCoreComponents();
    RegisterUiComponents();
    RegisterScriptComponents();
    RegisterTitleComponents();
    RegisterStartComponents();
}

void ConnectAllServices() {
    ConnectUiServices();
    ConnectScriptServices();
    MSaveLoad::Connect();
    ThePorts().LoadGame = LoadGame;
}
