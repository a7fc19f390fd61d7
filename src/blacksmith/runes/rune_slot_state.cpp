/*
 * Runs the screens on which slots are filled and one finished piece is made from them. Taps change
 * the RuneWork, and the slots are then redrawn from it; the screen itself remembers the selected
 * slot and the last finished piece. Opening the list hides the slots and closing it brings them
 * back. The states at the end supply the work, the texts, the sort key and the guide.
 */
#include "blacksmith/runes/rune_slot_state.h"

#include "core/audio/play_sound.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_rune.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "town/frame/confirmation.h"
#include "ui/animation/clips.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

namespace {

void SetShown(const auto& widget, bool flag) {
    if (flag)
        Clips::Show(widget);
    else
        Clips::Hide(widget);
}

// A later request to hide them is then ignored, where it would let a panel that was never shown flash up.
void HideAtOnce(const auto&... widgets) {
    (Clips::ForEach(widgets, [](auto& each) { each.SkipAnimation(END); }), ...);
}

}  // namespace

void RuneSlotState::BuildPanels() {
    // This also clears the later slots and the chosen runes, so each visit starts empty.
    Work().CancelPiece(0);
    m_Finished = {};
    m_SelectPos = 0;
    m_List.details.m_Page = 1;
    // One numbering runs through both groups of widgets. With one piece slot, 0 is the piece, 1
    // the unique rune, 2 and 3 the places; with two piece slots the unique rune is 2 and the
    // places are 3 and 4.
    for (int slot = 0; slot < UniqueSlot() + std::ssize(paramSlot); ++slot) {
        UIUpGradeSlot& view = slot < UniqueSlot() ? *equipSlot[slot] : *paramSlot[slot - UniqueSlot()];
        view.SetCallbacks(slot, {this, &RuneSlotState::_OnSlotSelect}, {this, &RuneSlotState::_OnSlotCancel});
    }
    slotButton->SetText(m_Texts.button);
    slotButton->SetCallback({this, &RuneSlotState::OnButton});
    buildEffect->SetActive(false);
    HideAtOnce(equipSlot, paramSlot, slotBottomWindow, slotButton, infoEquipAnimation, infoRuneAnimation);
    Initialize_TopWindow(m_Texts.title, Guide());
}

Routine RuneSlotState::ShowPanels() {
    ShowSlots();
    // The rune slots are not waited for: BuildPanels has emptied the work, so they stay hidden
    // until a target is chosen.
    co_await Clips::Still(slotBottomWindow, slotButton, equipSlot);
}

Routine RuneSlotState::HidePanels() {
    // The slots start to leave before the list is awaited, so both go at the same time, whichever
    // of them is on screen.
    HideSlots();
    co_await m_List.list.Close();
    co_await Clips::Still(equipSlot, paramSlot, slotBottomWindow, slotButton, infoEquipAnimation, infoRuneAnimation);
}

void RuneSlotState::OnBack() {
    // While the list is open, going back only closes it; the screen is left by the next step back.
    if (!m_List.list.IsShown()) return FacilityWorkState::OnBack();
    PlaySound(Sound::cancel);
    CloseList();
}

// Each slot appears once the piece above it is chosen.
void RuneSlotState::ShowSlots() {
    Clips::Show(slotBottomWindow, slotButton);
    for (int slot = 0; slot < UniqueSlot(); ++slot)
        SetShown(equipSlot[slot], slot == 0 || Work().Piece(slot - 1).label);
    // A routine still running from an earlier call would go on showing rune slots after they are
    // hidden below.
    m_RuneSlotsAppear.Stop();
    if (Work().Target().label)
        m_RuneSlotsAppear = StartRoutine(Clips::ShowInTurn(paramSlot));
    else
        Clips::Hide(paramSlot);
    _Update_Slot();
}

void RuneSlotState::HideSlots() {
    // Without this the rest of the rune slots would still appear, now over the list.
    m_RuneSlotsAppear.Stop();
    Clips::Hide(equipSlot, paramSlot, slotBottomWindow, slotButton, infoEquipAnimation, infoRuneAnimation);
}

RuneLabel RuneSlotState::RuneIn(int slot) {
    // The table row is read only for a chosen target. A rune already on the piece takes precedence
    // over a chosen one.
    if (slot < UniqueSlot() || !Work().Target().label) return RuneLabel::NONE;
    if (slot == UniqueSlot()) return Rules::Row(Work().Target().label).EnchantMagicAbilityUnique;
    const RuneLabel fixed = Work().FixedRune(PlaceOf(slot));
    return fixed ? fixed : Work().ChosenRune(PlaceOf(slot));
}

void RuneSlotState::_Update_Slot() {
    const RuneWork& work = Work();
    for (int slot = 0; slot < UniqueSlot(); ++slot) {
        // The last piece slot is the one that receives the runes, so a screen with one piece slot
        // uses only the first caption.
        const Text caption = slot + 1 == UniqueSlot() ? Text::BOX_UPGRADE_EQUIP : Text::BOX_CATEGORY_UPGRADED;
        equipSlot[slot]->Initialize(caption, work.Piece(slot), m_SelectPos, work.IsSlotOpen(slot));
    }
    paramSlot[0]->Initialize(Text::BOX_UPGRADE_UNIQUE, RuneIn(UniqueSlot()), RuneLabel::NONE, m_SelectPos);
    for (const int place : {0, 1}) {
        const RuneLabel chosen = work.ChosenRune(place);
        paramSlot[1 + place]->Initialize(Text::BOX_UPGRADE_ADD, work.FixedRune(place), chosen, m_SelectPos);
        // This has to follow Initialize, which switches the mark off again. A rune can fail here
        // when it was chosen before the target was.
        if (chosen && !Runes::Fits(chosen, work.Target())) paramSlot[1 + place]->SetNg();
    }
    slotBottomWindow->Initialize(MItem::GetMagicEqipNum(), GlobalDefine::MAGIC_ITEM_MAX);
    slotButton->SetInterractable(work.CanCommit(), GlobalDefine::FCOLOR_DEFAULT());
    _Update_InfoWindow();
}

// An empty second piece slot keeps showing the first piece, and an empty first one the piece that was just finished.
void RuneSlotState::_Update_InfoWindow() {
    EquipInfo piece;
    // With a rune slot selected the piece stays empty, so only the rune panel shows, unless the
    // line below brings in the finished piece.
    if (m_SelectPos < UniqueSlot()) piece = Work().Piece(Work().Piece(m_SelectPos).label ? m_SelectPos : 0);
    if (!Work().Piece(0).label) piece = m_Finished;
    const RuneLabel rune = RuneIn(m_SelectPos);
    // The panels are filled only with something to show; one that is being hidden keeps its last
    // content.
    if (piece.label) m_List.details.Fill(*infoEquip, piece);
    if (rune) infoRune->Initialize(rune, false);
    SetShown(infoEquipAnimation, piece.label != EquipLabel::NONE);
    SetShown(infoRuneAnimation, rune != RuneLabel::NONE);
}

void RuneSlotState::_OnSlotSelect(int slot) {
    if (slot != m_SelectPos) {
        PlaySound(Sound::confirm);
        m_SelectPos = slot;
        _Update_Slot();
    } else if (slot < UniqueSlot() || (PlaceOf(slot) >= 0 && !Work().FixedRune(PlaceOf(slot)))) {
        PlaySound(Sound::confirm);
        OpenList(slot);
    }
}

void RuneSlotState::_OnSlotCancel(int slot) {
    PlaySound(SELabel::SE_SYSTEM_026);
    if (slot < UniqueSlot()) {
        Work().CancelPiece(slot);
        OnPieceCancelled();
    } else {
        Work().ChooseRune(PlaceOf(slot), RuneLabel::NONE);
    }
    // Cancelling a piece can also empty the slots below it, so their visibility is worked out
    // again and not just their content.
    ShowSlots();
}

void RuneSlotState::OpenList(int slot) {
    // From here on the information panel no longer shows the piece made by the last commit.
    m_Finished = {};
    if (const int place = PlaceOf(slot); place >= 0) {
        // The place is captured by value because the list calls this after OpenList has returned.
        const auto choose = [this, place](RuneLabel rune) {
            Work().ChooseRune(place, rune);
            CloseList();
        };
        m_List.OpenRunes([this, place](RuneLabel rune) { return Work().Accepts(rune, place); }, choose);
        SetGuide(Text::ANNOUNCE_BLACKSMITH04);
    } else {
        const auto choose = [this, slot](EquipUpgradeInfo piece) {
            Work().ChoosePiece(slot, piece);
            CloseList();
        };
        m_List.OpenPieces(SortKey(), {[this, slot](const EquipInfo& piece) { return Work().Lists(slot, piece); },
                                      [this](const EquipInfo& piece) { return Work().Takes(piece); }, choose});
        SetGuide(Text::ANNOUNCE_BLACKSMITH01);
    }
    HideSlots();
    m_List.list.Show();
}

void RuneSlotState::CloseList() {
    m_List.list.Hide();
    // The guide is asked for again because a choice may have changed what it depends on.
    SetGuide(Guide());
    ShowSlots();
}

void RuneSlotState::OnButton() {
    PlaySound(Sound::confirm);
    // Nothing is made yet; Commit runs as the callback of the confirmation.
    AskConfirmation(m_Texts.question, SELabel::SE_SYSTEM_018, {this, &RuneSlotState::Commit});
}

void RuneSlotState::Commit() {
    // The result must be stored before ShowSlots. The work is empty again by then, and with an
    // empty first slot the information panel shows m_Finished.
    m_Finished = Work().Commit();
    m_SelectPos = 0;
    ShowSlots();
    SetGuide(Guide());
    buildEffect->SetActive(false);  // so that it plays from its start
    buildEffect->SetActive(true);
}

Town_02_State_UpGrade::Town_02_State_UpGrade()
    : RuneSlotState({Text::SCENE_TITLE_UPGRADE, Text::BUTTON_UPGRADE, Text::TEXT_DIALOG_CHECK_UPGRADE}) {}

// Returns a reference into the game's state, so the list can keep using it while it is open.
int& Town_02_State_UpGrade::SortKey() const { return Rules::Game().sortTown02UpGradeEquip; }

Text Town_02_State_UpGrade::Guide() const {
    // Evaluated at each call, so the text follows the work as its piece slot opens or closes.
    return m_Work.IsSlotOpen(0) ? Text::ANNOUNCE_BLACKSMITH03 : Text::ANNOUNCE_BLACKSMITH03_2;
}

Town_02_State_Transfer::Town_02_State_Transfer()
    : RuneSlotState({Text::SCENE_TITLE_TRANSFER, Text::BUTTON_TRANSFER_DO, Text::TEXT_DIALOG_CHECK_TRANSFER}) {}

int& Town_02_State_Transfer::SortKey() const { return Rules::Game().sortTown02TransferEquip; }
