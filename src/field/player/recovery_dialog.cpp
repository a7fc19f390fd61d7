/*
 * Leads the player through healing on the field: a question with three buttons, from which the
 * answers branch to closing, to a slider for the threshold, or to the healing and its result. The
 * steps share one dialog window and are chained by callbacks, which close or end the current
 * dialog before the next step. The slider leads back to the question, while No and the result both
 * leave through Close, which tells the caller that the recovery is over.
 */
#include "field/player/recovery_dialog.h"

#include "core/audio/play_sound.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "field/game_access.h"
#include "field/hud/command_bar.h"
#include "field/hud/field_hud.h"
#include "field/player/field_recovery.h"
#include "rules/m_chara_param.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

using Field::Game;
using Text = SystemStringLabel;

namespace {

// The values are button ids: 0, 1 and 2 go to SetButton, and the dialog hands the same number back
// to _RecoveryDialog. Reordering them therefore moves the buttons.
enum Answer { Setting, No, Yes };

DialogMessageManager& Dialog() { return *DialogMessageManager::I(); }

void SetButton(int id, SystemStringLabel text, eDialogMessageButtonColor color) {
    Dialog().buttonArea->SetButtonText(id, text);
    Dialog().buttonArea->SetSpriteNo(id, color);
}

// The index in playerInfo is also the number of the status window. Runs on opening and again after
// a recovery, to pass on the changed values.
void ShowParty() {
    for (int no = 0; no < static_cast<int>(Game().playerInfo.size()); ++no)
        FieldStatusWindowManager::I()->SetChara(no, MCharaParam::GetForceCharaInfo(no));
}

// Possible has no case of its own and takes the default, the text for a recovery that was carried
// out.
SystemStringLabel ResultText(FieldRecovery::Outlook outlook) {
    switch (outlook) {
        case FieldRecovery::Outlook::NobodyHurt:
            return Text::TEXT_DIALOG_CHECK_RECOVERY_NOCHARA;
        case FieldRecovery::Outlook::NoSkill:
            return Text::TEXT_DIALOG_CHECK_RECOVERY_NONESKILL;
        case FieldRecovery::Outlook::NoMp:
            return Text::TEXT_DIALOG_CHECK_RECOVERY_NONEMP;
        default:
            return Text::TEXT_DIALOG_CHECK_RECOVERY_RESULT;
    }
}

}  // namespace

// The back key is unbound here and nothing in this class binds it again, so that is left to the
// closed callback.
void RecoveryDialog::Open(Callback<> closed) {
    m_Closed = std::move(closed);
    GameSystem::I()->SetEscapeCallback(nullptr);
    PlaySound(Sound::confirm);
    MapCommandButonController::I()->EndAnimation(true);
    FieldMapUISetController::I()->uiFuncWindowManager->StopAll();
    for (CharacterInfo& member : Game().playerInfo) MCharaParam::SetTempSkillListToField(member);
    FieldStatusWindowManager::I()->SetActive(true);
    ShowParty();
    FieldStatusWindowManager::I()->StartAnimation(eUIAnimationPlayType::START, true, true);
    _RecoveryDialogStart();
}

void RecoveryDialog::_RecoveryDialogStart() {
    Dialog().buttonArea->Initialize(eDialogMessageButtonType::BUTTON3);
    SetButton(Setting, Text::BUTTON_SETTING, eDialogMessageButtonColor::GREEN);
    SetButton(No, Text::BUTTON_NO, eDialogMessageButtonColor::RED);
    SetButton(Yes, Text::BUTTON_YES, eDialogMessageButtonColor::BLUE);
    Dialog().textMiddle->SetParam(Text::TEXT_DIALOG_CHECK_RECOVERY);
    Dialog().StartDialog(Text::LABEL_DIALOG_CHECK_TITLE, No, {this, &RecoveryDialog::_RecoveryDialog}, false);
}

void RecoveryDialog::_RecoveryDialog(int no) {
    PlaySound(no == No ? Sound::cancel : Sound::confirm);
    if (no == No) return Close();
    Dialog().CloseDialog();
    no == Yes ? _Healing() : ShowSetting();
}

void RecoveryDialog::ShowSetting() {
    Dialog().buttonArea->Initialize(eDialogMessageButtonType::BUTTON1);
    SetButton(0, Text::BUTTON_OK, eDialogMessageButtonColor::YELLOW);
    Dialog().textTop->SetParam(Text::TEXT_DIALOG_CHECK_RECOVERY_SETTING);
    const auto onSlide = [](int percent, bool sound) {
        // Stored at each report of the slider, so OK has nothing left to save and the earlier
        // value cannot be restored.
        Game().fieldHeal = percent;
        if (sound) PlaySound(Sound::confirm);
    };
    Dialog().slider->SetParam(0, 100, Game().fieldHeal, {this, onSlide});
    const auto onAnswer = [this](int) {
        PlaySound(Sound::confirm);
        Dialog().CloseDialog();
        _RecoveryDialogStart();
    };
    Dialog().StartDialog(Text::BUTTON_SETTING, 0, {this, onAnswer}, false);
}

// Check decides first: with any outcome but Possible the save and the healing are skipped, and the
// dialog just gives the reason.
void RecoveryDialog::_Healing() {
    FieldRecovery recovery(Game().playerInfo, Game().fieldHeal);
    const FieldRecovery::Outlook outlook = recovery.Check();
    if (outlook == FieldRecovery::Outlook::Possible) {
        Field::AutoSave();
        recovery.CarryOut();
        ShowParty();
        PlaySound(SELabel::SE_BATTLE_018);
    }
    Dialog().buttonArea->Initialize(eDialogMessageButtonType::TAP);
    Dialog().textMiddle->SetParam(ResultText(outlook));
    const auto onTap = [this] {
        PlaySound(Sound::confirm);
        Close();
    };
    Dialog().StartDialog(Text::LABEL_DIALOG_CHECK_TITLE, {this, onTap}, false);
}

void RecoveryDialog::Close() {
    Dialog().EndDialog();
    MapCommandButonController::I()->StartAnimation(true);
    FieldStatusWindowManager::I()->StartAnimation(eUIAnimationPlayType::END, true, false);
    // Comes last, so that the receiver finds the dialog ended and the bar already on its way back.
    m_Closed();
}
