#pragma once

#include "battle/flow/battle_state_base.h"
#include "battle/rules/battle_field.h"
#include "tables/RangeLabel.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_child_base.h"

// A list that replaces the command buttons until the player confirms something or goes back.
class BattleMenu : public BattleStateBase {
public:
    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("scrollParam", scrollParam);
        f("uiBackButton", uiBackButton);
    }

protected:
    using RowTap = UIScrollListChild_Base::CallbackTap;

    virtual void Build() = 0;  // calls SetUpList and selects a row
    virtual void BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) = 0;
    virtual void OnRowTap(int index) = 0;
    virtual void OnBack();

    void SetUpList(int rows, int infoSlots, SystemStringLabel title, Callback<int> onTab = {});
    void ShowList();
    void ReturnToCommands();
    UIScrollList& List() const { return *scrollParam.list; }

    Routine Close() override;

    UIScrollParam scrollParam;

private:
    Routine Open() final;

    Ref<UIButton> uiBackButton;
};

// The list of the party's tactics for the automatic mode. A tap chooses one at once.
class Battle_State_PlayerAI final : public BattleMenu {
    void Build() override;
    void BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) override;
    void OnRowTap(int index) override;
};

// A list of skills or items. A first tap on a row shows its details, a second one goes on to the choice of a target.
class BattleTargetMenu : public BattleMenu {
public:
    void Fields(auto& f) {
        BattleMenu::Fields(f);
        f("infoTemplate", infoTemplate);
        f("uiOkButton", uiOkButton);
    }

protected:
    // The following are about the selected row.
    virtual void ShowDetails() = 0;
    virtual void Choose() = 0;  // calls BeginTargetChoice or Confirm, or refuses
    virtual RangeLabel Range() const = 0;
    virtual void MarkCell(int x, int y) = 0;  // shows the cell's marker if it can be aimed at
    // Writes the member's command and returns its name.
    virtual const qLanguageText& WriteCommand(int x, int y) = 0;

    void SetUpTargetChoice();
    void SelectFirstRow();
    void BeginTargetChoice(int firstTarget);  // an index into the battle's target list
    void Confirm(int x, int y);
    static void ShowMarker(TARGET_TYPE side, int x, int y);

    std::string infoTemplate;

private:
    void Select(int index);
    void OnRowTap(int index) final;
    void OnBack() final;
    void OnOk();
    void OnBlueCursorPos(int pos);
    void ShowTarget();
    Routine Close() final;

    Ref<UIButton> uiOkButton;
    bool m_IsAiming = false;  // the list is hidden and the grids take taps
};
