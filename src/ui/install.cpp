#include "ui/install.h"

#include "engine/base/templates/template_binder.h"
#include "ports/ui.h"
#include "ui/animation/ui_base.h"
#include "ui/bars/header_tint.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"
#include "ui/buttons/button_ex.h"
#include "ui/buttons/long_press.h"
#include "ui/buttons/ui_button_sync_blocker.h"
#include "ui/dialog/dialog_fitter.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"
#include "ui/dialog/ui_func_window.h"
#include "ui/entry/ui_name_entry.h"
#include "ui/entry/ui_number_window.h"
#include "ui/entry/ui_number_window_register.h"
#include "ui/lists/list_panel.h"
#include "ui/lists/option_choice.h"
#include "ui/lists/ui_list_category.h"
#include "ui/lists/ui_list_window.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_child_base.h"
#include "ui/lists/ui_scroll_list_child_one.h"
#include "ui/lists/ui_sort_dialog.h"
#include "ui/parts/badge_object.h"
#include "ui/parts/object_pool_manager.h"
#include "ui/parts/param_object.h"
#include "ui/parts/safe_area.h"
#include "ui/parts/ui_gauge.h"

namespace {

void SetBarPorts() {
    Ports::HeaderBar::EndAnimation = [](bool init_callback) {
        if (auto* bar = TopWindow_Controller::Find()) bar->EndAnimation(init_callback);
    };
    Ports::HeaderBar::isAnimation = [] {
        return TopWindow_Controller::Find() && TopWindow_Controller::I()->isAnimation();
    };
    Ports::KeyGuide::EndKeyButton = [] {
        if (auto* bar = KeyAnnounceButtonManager::Find()) bar->EndKeyButton();
    };
    Ports::KeyGuide::SkipToEnd = [] {
        if (auto* bar = KeyAnnounceButtonManager::Find()) bar->uiAnimation.SkipAnimation(eUIAnimationPlayType::END);
    };
}

void SetDialogPorts() {
    Ports::Dialog::isActive = [] {
        return (DialogMessageManager::Find() && DialogMessageManager::I()->isActive()) ||
               (UISortDialog::Find() && UISortDialog::I()->isActive());
    };
    Ports::Dialog::Ask = AskYesNo;
    Ports::Dialog::Tell = [](std::string_view jp, std::string_view en, Callback<> tapped) {
        ShowNotice(jp, en, std::move(tapped));
    };
    Ports::Dialog::CloseDialog = [] {
        if (auto* dialog = DialogMessageManager::Find()) dialog->CloseDialog();
    };
    Ports::Banner::Show = [](SystemStringLabel line) {
        if (auto* banner = UIFrontTopMessageManager::Find()) banner->SetParam(line);
    };
}

}  // namespace

void InstallUi() {
    RegisterCopyFields({"funcWindowObject"});
    SetBarPorts();
    SetDialogPorts();
    RegisterComponents<ButtonEx, ButtonExDoStateTransition, ChildColorChangeButton, UIButtonLongPress, UILongPress,
                       UILongPressEvent>();
    RegisterComponents<UIAnimation, UITapWaitManager, UIButton, UIFilterButton, UISystemButton, UIButtonSyncBlocker,
                       BadgeObject, UIGauge, UISlider, UISelectAnimation, UIBase, UICanvasSetSafeArea,
                       UICanvasSetSafeUIBack, UICanvasSetSafeOuterImage, CoversWindow>();
    RegisterComponents<InfiniteScroll, InfiniteScrollItemBase, ListPanel, ListDialogPanel, UIScrollList,
                       UIScrollListTab, UIScrollListDialog, UIScrollOrderList, UIListCategory, UISortButton,
                       UISortDialog, OptionChoice, UIScrollOptionListChild_Color, UIScrollOptionListChild_MiniMap,
                       ObjectPoolManager, ParamObject>();
    RegisterComponents<TopWindow_Controller, HeaderTint, KeyAnnounceButtonManager, KeyAnnounceButton>();
    RegisterComponents<UIScrollListChild_Base, UIScrollListChild_One, UIScrollListChild_Quest, UIEquipTree_Child>();
    RegisterComponents<UINumberWindow, UINumberWindow_Slider, UINumberWindow_NumButton, UINumberWindow_TopItem,
                       UINumberWindow_Create_Parts, UINumberWindow_Register, UINameEntry, UIFuncWindow,
                       UIFuncWindowManager, UIFrontTopMessageManager>();
    RegisterComponents<DialogMessageManager, StartDialogMessageManager, DialogMessage_ButtonArea, DialogMessage_Text,
                       DialogMessage_Money, DialogMessage_ObjectAreaTop, DialogMessage_Proficiency,
                       DialogMessage_Slider, DialogFitter>();
}
