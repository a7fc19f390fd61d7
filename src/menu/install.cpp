#include "menu/install.h"

#include "engine/base/templates/template_binder.h"
#include "menu/equip/equip_page.h"
#include "menu/formation/formation_page.h"
#include "menu/frame/menu_manager.h"
#include "menu/items/item_page.h"
#include "menu/jewel_shop/jewel_shop_page.h"
#include "menu/manual/manual_page.h"
#include "menu/name_entry/name_entry_page.h"
#include "menu/options/option_page.h"
#include "menu/options/option_row.h"
#include "menu/quests/quest_page.h"
#include "menu/records/records_page.h"
#include "menu/save_load/save_load_page.h"
#include "menu/save_load/save_slot_row.h"
#include "menu/skills/skill_page.h"
#include "menu/status/status_page.h"
#include "menu/system/system_page.h"
#include "menu/top/top_page.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_rune.h"

void InstallMenu() {
    RegisterCopyFields({"preloadList"});
    RegisterComponents<Menu_Manager, Menu_State_Init, MenuPageState>();
    RegisterComponents<UIScrollEquipList, UIMenuPlayTime, UIMenuPositionName, UIStatusFormation, MemberColumn,
                       TargetCards>();

    RegisterComponents<Menu_State_Top>();
    RegisterComponents<Menu_State_SaveLoad, UIScrollSaveLoadChild>();
    RegisterComponents<Menu_State_System>();
    RegisterComponents<Menu_State_Option, Menu_State_Option_JoyPosition, UIScrollOptionListChild>();
    RegisterComponents<Menu_State_Manual, UIManualPage>();
    RegisterComponents<Menu_State_JewelShop, UIJewelShopWindow, UINumberWindow_JewelShop>();
    RegisterComponents<Menu_State_Item>();
    RegisterComponents<Menu_State_Equip, UIEquipSlot, UIScrollEquipListChild_Mini>();
    RegisterComponents<Menu_State_Skill, Menu_State_Skill_02_List, Menu_State_Skill_03_CharaCard,
                       Menu_State_Skill_04_Equip>();
    RegisterComponents<Menu_State_Status>();
    RegisterComponents<Menu_State_Formation, UIWindowFormation, UIFormationMapPoint, UIScrollListChild_Formation>();
    RegisterComponents<Menu_State_NameEntry>();
    RegisterComponents<Menu_State_Quest>();
    RegisterComponents<Menu_State_Book, RecordListWindow, UIBookTab, BookParam, NoteParam, TrophyParam, UIBookListParam,
                       UITrophyListParam, UIInfoStory, UIInfoTrophy, UIInfoTrophyLevel>();
}
