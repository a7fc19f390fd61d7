#include "ui/register.h"

#include "engine/base/template_binder.h"
#include "ui/badge_object.h"
#include "ui/dialog_message_manager.h"
#include "ui/key_announce_button_manager.h"
#include "ui/object_pool_manager.h"
#include "ui/param_object.h"
#include "ui/safe_area.h"
#include "ui/top_window_controller.h"
#include "ui/ui_base.h"
#include "ui/ui_button_sync_blocker.h"
#include "ui/ui_func_window.h"
#include "ui/ui_gauge.h"
#include "ui/ui_list_category.h"
#include "ui/ui_list_window.h"
#include "ui/ui_name_entry.h"
#include "ui/ui_number_window.h"
#include "ui/ui_scroll_list.h"
#include "ui/ui_scroll_list_child_base.h"
#include "ui/ui_scroll_list_child_one.h"
#include "ui/ui_scroll_option_list_child.h"
#include "ui/ui_sort_dialog.h"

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
