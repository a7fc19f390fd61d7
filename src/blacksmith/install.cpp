#include "blacksmith/install.h"

#include "blacksmith/crafting/town_02_state_create.h"
#include "blacksmith/crafting/town_02_state_create_reverse.h"
#include "blacksmith/crafting/town_02_state_tree.h"
#include "blacksmith/crafting/ui_number_window_create.h"
#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/frame/town_02_state_top.h"
#include "blacksmith/runes/rune_slot_state.h"
#include "blacksmith/runes/town_02_state_dismantle.h"
#include "blacksmith/shop/town_02_state_day_change.h"
#include "blacksmith/shop/town_02_state_open.h"
#include "blacksmith/shop/town_02_state_report.h"
#include "blacksmith/shop/town_02_state_store_list.h"
#include "blacksmith/shop/ui_rank_up_effect.h"
#include "blacksmith/shop/ui_scroll_order_list_child_order.h"
#include "engine/base/templates/template_binder.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_rune.h"
#include "panels/ui_town_top_base.h"

void InstallBlacksmith() {
    RegisterComponents<Town_02_Controller, Town_02_State_Top, Town_02_State_Store>();
    RegisterComponents<Town_02_State_Create, Town_02_State_CreateReverse, Town_02_State_Tree, UINumberWindow_Create,
                       UIScrollTree, UIEquipTree>();
    RegisterComponents<Town_02_State_StoreList, UIScrollOrderListChild_Order, Town_02_State_Open, Town_02_State_Report,
                       UIScrollReportList, UIScrollReportListChild_Report, UIScrollReportList_AddWindow, UIRankUpEffect,
                       Town_02_State_DayChange>();
    RegisterComponents<Town_02_State_UpGrade, Town_02_State_Transfer, Town_02_State_Dismantle, UIUpGradeSlot,
                       UISmallWindowUpGrade>();
}
