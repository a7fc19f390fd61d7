#include "battle/flow/install.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/ending/battle_state_lose.h"
#include "battle/flow/ending/battle_state_result.h"
#include "battle/flow/ending/reward_panels.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/flow/input/battle_state_player.h"
#include "battle/flow/input/skill_and_item_menus.h"
#include "battle/flow/round/action_states.h"
#include "battle/flow/round/round_states.h"
#include "battle/flow/round/skill_and_item_states.h"
#include "battle/flow/view/battle_screen.h"
#include "engine/base/templates/template_binder.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/members/ui_chara_card.h"
#include "panels/ui_attack_button_icon.h"

void InstallBattle() {
    RegisterCopyFields({"damageObject"});
    RegisterComponents<BattleManager, Battle_State_Init, Battle_State_Turn, Battle_State_Player, Battle_State_PlayerAtk,
                       Battle_State_PlayerSkill, Battle_State_PlayerItem, Battle_State_ActStart, Battle_State_ActAtk,
                       Battle_State_ActSkill, Battle_State_ActItem, Battle_State_ActEsc, Battle_State_ActBoost,
                       Battle_State_ActAI, Battle_State_ActEnd, Battle_State_Result, Battle_State_Lose,
                       Battle_State_PlayerAI>();
    RegisterComponents<BattleCharacterController, BattleCursorPoint2D, BattleCursorPoint3D, BattleHpGaugeController,
                       BattleDamageController, BattleDamagePoolManager, BattleScreen, BattleScreenFront,
                       BattleScreenSetting, BattleScreenFrontSetting, BattleParticleSystemParamView>();
    RegisterComponents<BattleStatusWindowManager, BattleNameWindowManager, BattleMainCommandButtonController,
                       BattleMainCommandButtonManager, BattleSubCommandButtonManager, BattleDebugCommandButtonManager,
                       BattleDropItemInfoManager, BattleDropExpinfoManager, BattleGameOverDialog>();
}
