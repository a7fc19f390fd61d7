#include "ui/register.h"

#include "engine/base/template_binder.h"
#include "ui/parts/badge_object.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/parts/object_pool_manager.h"
#include "ui/parts/param_object.h"
#include "ui/parts/safe_area.h"
#include "ui/bars/top_window_controller.h"
#include "ui/animation/ui_base.h"
#include "ui/buttons/ui_button_sync_blocker.h"
#include "ui/dialog/ui_func_window.h"
#include "ui/parts/ui_gauge.h"
#include "ui/lists/ui_list_category.h"
#include "ui/lists/ui_list_window.h"
#include "ui/entry/ui_name_entry.h"
#include "ui/entry/ui_number_window.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_child_base.h"
#include "ui/lists/ui_scroll_list_child_one.h"
#include "ui/lists/ui_scroll_option_list_child.h"
#include "ui/lists/ui_sort_dialog.h"

void RegisterUiComponents() {
    RegisterComponents<UIAnimation, UITapWaitManager, UIButton, UIFilterButton, UISystemButton, UIButtonSyncBlocker,
                       BadgeObject, UIGauge, UISlider, UISelectAnimation, UIBase, UICanvasSetSafeArea,
                       UICanvasSetSafeUIBack, UICanvasSetSafeOuterImage>();
    RegisterComponents<InfiniteScroll, InfiniteScrollItemBase, UIScrollList, UIScrollListTab, UIScrollListDialog,
                       UIScrollOrderList, UIListCategory, UISortButton, UISortDialog, UIScrollOptionListChild_Color,
                       UIScrollOptionListChild_MiniMap, ObjectPoolManager, ParamObject>();
    RegisterComponents<TopWindow_Controller, KeyAnnounceButtonManager, KeyAnnounceButton>();
    RegisterComponents<UIScrollListChild_Base, UIScrollListChild_One, UIScrollListChild_Quest, UIEquipTree_Child>();
    RegisterComponents<UINumberWindow, UINumberWindow_Slider, UINumberWindow_NumButton, UINumberWindow_TopItem,
                       UINumberWindow_Create_Parts, UINameEntry, UIFuncWindow, UIFuncWindowManager,
                       UIFrontTopMessageManager>();
    RegisterComponents<DialogMessageManager, StartDialogMessageManager, DialogMessage_ButtonArea, DialogMessage_Text,
                       DialogMessage_Money, DialogMessage_ObjectAreaTop, DialogMessage_Proficiency,
                       DialogMessage_Slider>();
}
