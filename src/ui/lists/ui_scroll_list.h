#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/buttons/ui_button.h"
#include "ui/lists/ui_scroll_list_base.h"
#include "ui/lists/ui_scroll_list_tab.h"

class UIScrollList;

// What a screen keeps of one of its lists.
struct UIScrollParam {
    Ref<UIScrollList> list;
    std::string listChildTemplate;  // name of the row's template
    int selectNo = -1;              // -1: none
    int sortID = 0;

    void Fields(auto& f) {
        f("list", list);
        f("listChildTemplate", listChildTemplate);
    }
};

// The list window of the town, the workshop, the menu and the battle: with tabs and buttons, and beside it places for
// detail panels, of which one at a time is shown. The screen keeps the selected row.
class UIScrollList final : public UIScrollListBase {
public:
    UIScrollList() : UIScrollListBase("UIScrollList") {}

    void Initialize(int list_max, int info_max, const UIScrollParam& scroll_param, SystemStringLabel window_name,
                    Binder callback, GlobalDefine::CallbackSelectID tab_callback = {});

    void SetQuestLabelName(int no, SystemStringLabel label);
    void SetQuestLabelName(int no, int number, const Color& color);

    // Tabs count from 0 in the order in which they are added; a blank one uses up its number.
    void InitializeTab();
    void AddTab(SystemStringLabel label);
    void AddTab(const qLanguageText& languageText);
    void AddDebugTab(const std::string& str) { AddTab(qLanguageText{str, str}); }
    void AddBlankTab();
    void SetActiveTab(int id);
    void OnTab(int id);

    void InitializeFilterButton(SystemStringLabel label, bool check_flag, UIButtonBase::CallbackDefault callback);
    void SetFilterButtonFlag(bool check_flag) { filterButton->SetCheckImage(check_flag); }
    void StartFilterButtonAnimation(eUIAnimationPlayType animation) { StartButton(*filterButton, animation); }
    void InitializeSortButton(UIButtonBase::CallbackDefault callback);
    void SetSortButtonText(SystemStringLabel label) { sortButton->SetText(label, GlobalDefine::FCOLOR_DEFAULT()); }
    void StartSortButtonAnimation(eUIAnimationPlayType animation) { StartButton(*sortButton, animation); }
    void InitializeRecipeButton(UIButtonBase::CallbackDefault callback);
    void SetRecipeButtonInterractable(bool flag) { recipeButton->SetInterractable(flag); }
    void StartRecipeButtonAnimation(eUIAnimationPlayType animation) { StartButton(*recipeButton, animation); }

    // A detail panel from the object pool, in place `id`; null where one of them is missing.
    template <class T>
    T* CreateInfoWindow(std::string_view listInfoTemplate, int id) {
        Object* panel = RentInfo(listInfoTemplate, id);
        return panel ? panel->GetComponent<T>() : nullptr;
    }
    void SetInfoWindow(Object* listInfoObject, int id);  // one that another window has rented
    void ChangeActiveInfo(int id);                       // -1: none

    void StartAnimationWait();  // everything prepared, nothing plays
    void StartAnimation(int info_active_no);
    bool isAnimation() const;  // the window or one of its detail panels
    Routine AnimationWait() { return UntilStill(); }
    eUIAnimationPlayType GetAnimationPlayType() const { return uiListAnimation->GetAnimationPlayType(); }
    void EndAnimation();
    Routine EndAnimationWait(bool destroy);
    void DestroyList();  // returns the rented panels and hides the window; the rows are kept

    void OnAwake() override;
    void OnDestroy() override { ReturnInfos(); }

    void Fields(auto& f) {
        UIScrollListBase::Fields(f);
        f("questLabelGroup", questLabelGroup);
        f("questLabelNameText", questLabelNameText, Optional);
        f("tabObject", tabObject, Optional);
        f("uiListAnimation", uiListAnimation);
        f("uiInfoAnimation", uiInfoAnimation, Optional);
        f("sortButton", sortButton);
        f("filterButton", filterButton);
        f("recipeButton", recipeButton);
        f("rowArea", rowArea, Optional);
    }

private:
    std::array<UIButton*, 3> Buttons() const { return {filterButton, sortButton, recipeButton}; }
    void StartButton(UIButtonBase& button, eUIAnimationPlayType animation);
    void SetUpButton(UIButton& button, eUIAnimationPlayType pose, UIButtonBase::CallbackDefault callback);
    void FitRows();
    UIScrollListTab* NextTab();
    UIAnimation* FindInfo(int id) const;
    Object* RentInfo(std::string_view name, int id);
    void ReturnInfos();

    Ref<AlphaGroup> questLabelGroup;
    std::vector<Ref<Label>> questLabelNameText;
    std::vector<Ref<UIScrollListTab>> tabObject;
    std::vector<Ref<UIAnimation>> uiInfoAnimation;
    Ref<UIButton> sortButton;
    Ref<UIFilterButton> filterButton;
    Ref<UIButton> recipeButton;
    Ref<Object> rowArea;  // laid out above the buttons

    Place m_RowsAboveButtons;
    int m_TabMax = 0;
    GlobalDefine::CallbackSelectID m_TabCallback;
    std::vector<Ref<Object>> m_CreateInfoObject;  // lent panels; another window may have taken one over
    int m_ActiveInfo = -1;
};
