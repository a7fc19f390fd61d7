#include "panels/install.h"

#include "engine/base/templates/template_binder.h"
#include "panels/details/ui_info_arena_window_slot.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_god.h"
#include "panels/details/ui_info_item.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_quest.h"
#include "panels/details/ui_info_rune.h"
#include "panels/details/ui_info_skill.h"
#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_bless_window.h"
#include "panels/members/ui_info_equip_window.h"
#include "panels/members/ui_info_skill_slot_group.h"
#include "panels/members/ui_info_status_window.h"
#include "panels/members/ui_status_window.h"
#include "panels/ui_attack_button_icon.h"
#include "panels/ui_cook_slot.h"
#include "panels/ui_town_top_base.h"

void InstallPanels() {
    RegisterComponents<UITownTopBase, UIAttackButtonIcon, UICookSlot, UICookPersonal>();
    RegisterComponents<UIInfoEquip, UIInfoItem, UIInfoParts, UIInfoRune, UIInfoGod, UIInfoSkill, UIInfoEnemy,
                       UIInfoQuest, UIInfoQuest_Reward, UIInfoQuest_Conditions, UIInfoArenaWindow_Slot, UILimitIcon>();
    RegisterComponents<UICharaCaed_vertical, UICharaCaed_vertical_AddWindow, UICharaCaed_horizontal, UIStatusWindow,
                       UIStatusWindowIcon, UIInfoStatusWindow, UIInfoStatusWindow_Param, UIInfoResistWindow,
                       UIInfoResistWindow_Param, UIInfoEquipWindow, UIInfoEquipWindow_Slot, UIInfoBlessWindow,
                       UIInfoBlessWindow_Bless, UIInfoSkillSlotGroup, UISkillSlot>();
}
