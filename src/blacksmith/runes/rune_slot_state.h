#pragma once

#include <array>
#include <vector>

#include "blacksmith/rules/rune_work.h"
#include "blacksmith/runes/rune_work_list.h"
#include "blacksmith/runes/ui_up_grade_slot.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/facility_work_state.h"

class UIInfoEquip;
class UIInfoRune;

// A screen on which the player fills slots with pieces and runes and then has one new piece made of them. The slots
// are numbered from the top: the pieces, the last piece's unique rune, its two rune places. A second tap on a slot
// replaces them with a list to choose from.
class RuneSlotState : public FacilityWorkState {
public:
    void OnBack() final;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("scrollParam", m_List);
        f("equipSlot", equipSlot);
        f("paramSlot", paramSlot);
        f("slotBottomWindow", slotBottomWindow);
        f("slotButton", slotButton);
        f("infoEquipAnimation", infoEquipAnimation);
        f("infoRuneAnimation", infoRuneAnimation);
        f("infoEquip", infoEquip);
        f("infoRune", infoRune);
        f("buildEffect", buildEffect);
    }

protected:
    struct Texts {
        SystemStringLabel title, button, question;
    };
    explicit RuneSlotState(Texts texts) : m_Texts(texts) {}

    virtual RuneWork& Work() = 0;
    virtual int& SortKey() const = 0;
    virtual SystemStringLabel Guide() const = 0;
    virtual void OnPieceCancelled() {}

    int m_SelectPos = 0;

private:
    void BuildPanels() final;
    Routine ShowPanels() final;
    Routine HidePanels() final;

    int UniqueSlot() const { return static_cast<int>(equipSlot.size()); }
    int PlaceOf(int slot) const { return slot - UniqueSlot() - 1; }  // negative: no rune place
    RuneLabel RuneIn(int slot);

    void ShowSlots();
    void HideSlots();
    void _Update_Slot();
    void _Update_InfoWindow();
    void _OnSlotSelect(int slot);
    void _OnSlotCancel(int slot);
    void OpenList(int slot);
    void CloseList();
    void OnButton();
    void Commit();

    std::vector<Ref<UIUpGradeSlot>> equipSlot;    // one for each of the work's pieces
    std::array<Ref<UIUpGradeSlot>, 3> paramSlot;  // unique rune, first and second place
    Ref<UISmallWindowUpGrade> slotBottomWindow;
    Ref<UIButton> slotButton;
    Ref<UIAnimation> infoEquipAnimation, infoRuneAnimation;
    Ref<UIInfoEquip> infoEquip;
    Ref<UIInfoRune> infoRune;
    Ref<Object> buildEffect;

    const Texts m_Texts;
    RuneWorkList m_List;
    EquipInfo m_Finished;  // by the last commit, until the next choice
    RoutineHandle m_RuneSlotsAppear;
};

// Sets runes from the inventory into a piece.
class Town_02_State_UpGrade final : public RuneSlotState {
public:
    Town_02_State_UpGrade();

private:
    RuneWork& Work() override { return m_Work; }
    int& SortKey() const override;
    SystemStringLabel Guide() const override;
    void OnPieceCancelled() override { m_SelectPos = 0; }

    RuneUpgrade m_Work;
};

// Moves the runes of one piece to another.
class Town_02_State_Transfer final : public RuneSlotState {
public:
    Town_02_State_Transfer();

private:
    RuneWork& Work() override { return m_Work; }
    int& SortKey() const override;
    SystemStringLabel Guide() const override { return SystemStringLabel::ANNOUNCE_BLACKSMITH11; }

    RuneTransfer m_Work;
};
