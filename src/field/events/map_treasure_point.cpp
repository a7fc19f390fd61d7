/*
 * Takes a chest from the tap to the player's answer. OnButtonTap stops the player and starts Open,
 * which plays the lid animation and calls ShowContents for the dialog; its answer goes to OnAnswer
 * and from there to Finish or Decline, which both end by releasing the player. The opened flag in
 * the global state outlives the object and decides in Refresh whether the chest can still be used.
 */
#include "field/events/map_treasure_point.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/global_param.h"
#include "data/excel.h"
#include "engine/base/at.h"
#include "field/game_access.h"
#include "field/player/map_player_controller.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/SystemStringLabel.h"
#include "tables/Treasure.h"
#include "ui/dialog/dialog_message_manager.h"

using Text = SystemStringLabel;

namespace {

// Calls visit(label, kind, caption) for each thing that the chest holds.
template <class Visit>
void ForEachContent(const db::Treasure& row, Visit visit) {
    // The three labels have different types, so the visitor must be generic. It is called up to
    // three times, in this order, and not at all for an empty row.
    if (row.TreasureItem != ItemLabel::NONE) visit(row.TreasureItem, ITEM_TYPE::ITEM, Text::BOX_CATEGORY_ITEM);
    if (row.TreasureParts != PartsLabel::NONE) visit(row.TreasureParts, ITEM_TYPE::PARTS, Text::BOX_CATEGORY_PARTS);
    if (row.TreasureRune != RuneLabel::NONE) visit(row.TreasureRune, ITEM_TYPE::RUNE, Text::BOX_CATEGORY_RUNE);
}

WaitUntil DialogClosed() {
    return {[] { return !Field::IsDialogOpen(); }};
}

}  // namespace

void MapTreasureAnimationStateController::OnAwake() {
    // Turns the end of an animation into a bool that code can wait for, as Open does with
    // "OpenEnd".
    const auto onLeave = [this](const AnimationState& state) {
        if (state.name == ExitStateName) GetComponent<Animator>()->SetBool(SetBoolParametersName, true);
    };
    if (auto* animator = GetComponent<Animator>()) animator->onLeave.Add({this, onLeave});
}

void MapTreasurePoint::LookUpRow() {
    m_Treasure = Expect(Excel::I()->GetDataTreasure(RowName(), true), "MapTreasurePoint", "Treasure");
}

// Returns the stored flag itself, so assigning to the result marks the chest as opened. Needs
// m_Treasure, which Refresh checks first.
bool& MapTreasurePoint::Opened() const { return At(Field::Game().treasureOpenFlag, m_Treasure->TreasureLabel); }

void MapTreasurePoint::Refresh() {
    SetActive(m_Treasure != nullptr);
    if (!m_Treasure) return;
    // An opened chest is shown open without the dialog and goes to DESTROY, so its button does not
    // come back.
    if (Opened() && treasureBoxAnimator) treasureBoxAnimator->SetTrigger("ForceOpen");
    SetEnable(Opened() ? eMapEventState::DESTROY : eMapEventState::NON_ACTIVE);
}

void MapTreasurePoint::OnPlayerTriggerEnter() {
    if (!Opened()) MapEventBase::OnPlayerTriggerEnter();
}

void MapTreasurePoint::OnPlayerTriggerExit() {
    if (!Opened()) MapEventBase::OnPlayerTriggerExit();
}

void MapTreasurePoint::OnButtonTap() {
    Field::AutoSave();
    MapPlayerController::I()->MoveStop(true);
    MapPlayerController::I()->SetDirect(GetObject());
    // Called by hand because the player is still standing in the area: it hides the button and
    // takes the chest off the active list. The collider goes off next, so that the area cannot
    // bring the button back while the chest opens.
    OnPlayerTriggerExit();
    SetColliderEnable(false);
    StartRoutine(Open());
}

Routine MapTreasurePoint::Open() {
    PlaySound(SELabel::SE_SYSTEM_010);
    if (treasureBoxAnimator) {
        // A chest that was opened and declined before may still have this at true, which would end
        // the wait below at once.
        treasureBoxAnimator->SetBool("OpenEnd", false);
        treasureBoxAnimator->SetTrigger("Open");
        co_await WaitUntil{[this] { return treasureBoxAnimator->GetBool("OpenEnd"); }};
    }
    co_await DialogClosed();  // the back key may have opened the question about the title
    SoundManager::I()->FadeOutBGM(0.2f, 0, false);
    SoundManager::I()->PlayJingle(SELabel::JIN_002, 1);
    ShowContents();
}

void MapTreasurePoint::ShowContents() {
    DialogMessageManager& dialog = *DialogMessageManager::I();
    bool overflows = false;
    // All contents are checked before the buttons are chosen, since a single one without room
    // turns the whole dialog into a yes or no question.
    ForEachContent(*m_Treasure,
                   [&](auto label, ITEM_TYPE, Text) { overflows |= MItem::OverCheck(label, m_Treasure->TreasurNum); });
    overflows ? dialog.buttonArea->InitializeYesNo() : dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    ForEachContent(*m_Treasure, [&](auto label, ITEM_TYPE, Text caption) {
        dialog.objectAreaMiddle->SetParam(caption, label, m_Treasure->TreasurNum);
    });
    // With room for everything there is nothing to decide, so the tap counts as taking.
    if (!overflows) return dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {this, [this] { OnAnswer(1); }}, false);
    dialog.textTop->SetParam(Text::TEXT_DIALOG_CHECK_TREASURE_OVER);
    dialog.StartDialog(Text::LABEL_DIALOG_CHECK_TITLE, 0, {this, &MapTreasurePoint::OnAnswer}, false);
}

void MapTreasurePoint::OnAnswer(int take) {
    PlaySound(Sound::confirm);
    DialogMessageManager::I()->EndDialog();
    if (take) {
        // There is no partial choice: taking hands over each of the contents, even those that
        // OverCheck reported.
        ForEachContent(*m_Treasure,
                       [&](auto label, ITEM_TYPE kind, Text) { MItem::AddItem(kind, label, m_Treasure->TreasurNum); });
        Opened() = true;
        MTrophy::AddParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_05, 1);
        SetEnable(eMapEventState::DESTROY);
    }
    StartRoutine(take ? Finish() : Decline());
}

// Undoes OnButtonTap: the lid closes, the area is switched on again, and the enter handler is
// called by hand to bring the button back for a player who never left. Opened() is still false
// here, so that handler does its work.
Routine MapTreasurePoint::Decline() {
    if (treasureBoxAnimator) treasureBoxAnimator->Play("Close", 1);
    co_await WaitSeconds{0.4};
    if (treasureBoxAnimator) treasureBoxAnimator->Play("ON");
    co_await DialogClosed();
    SetColliderEnable(true);
    OnPlayerTriggerEnter();
    co_await Finish();
}

Routine MapTreasurePoint::Finish() {
    // The player stays stopped until the dialog has really closed, as EndDialog only starts that.
    co_await DialogClosed();
    MapPlayerController::I()->OnSetFreezeFlagEnd();
    MapPlayerController::I()->SetEscapeCallBack_to_Menu();
}
