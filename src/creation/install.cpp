#include "creation/install.h"

#include "creation/chara_create_choosers.h"
#include "creation/chara_create_state_chara.h"
#include "creation/chara_create_state_chara_list.h"
#include "creation/chara_create_state_status.h"
#include "engine/base/templates/template_binder.h"

void InstallCreation() {
    RegisterCopyFields({"preloadPrefabs"});
    RegisterComponents<CharaCreate_Manager, CharaCreate_State_Init, CharaCreate_State_End, CharaCreate_State_CharaList,
                       CharaCreate_State_Chara, UICharaCreateWindow, UICharacreateGender, CharaCreate_State_Job,
                       UICharaCreateJobSelect, CharaCreate_State_God, CharaCreate_State_NameEntry,
                       CharaCreate_State_Status>();
}
