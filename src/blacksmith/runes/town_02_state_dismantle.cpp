#include "blacksmith/runes/town_02_state_dismantle.h"

#include "blacksmith/rules/rune_work.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "town/frame/confirmation.h"
#include "ui/dialog/dialog_message_manager.h"

using Text = SystemStringLabel;

void Town_02_State_Dismantle::BuildPanels() {
    const auto ask = [this](EquipUpgradeInfo piece) {
        const bool isTooMuch = MItem::OverCheck(piece.equip.magic1, 1) || MItem::OverCheck(piece.equip.magic2, 1);
        AskConfirmation(isTooMuch ? Text::TEXT_DIALOG_CHECK_TREASURE_OVER : Text::TEXT_DIALOG_CHECK_DISMANTLE,
                        SELabel::SE_SYSTEM_018, {this, [this, piece] { Dismantle(piece); }});
    };
    m_Pieces.details.m_Page = 1;
    m_Pieces.OpenPieces(Rules::Game().sortTown02DismantleEquip, {MItem::IsMagicEquip, MItem::IsMagicEquip, ask});
    Initialize_TopWindow(Text::BUTTON_DISMANTLE, Text::ANNOUNCE_BLACKSMITH05);
}

// The dialog is filled first: its lines add what is gained to what the inventory holds.
void Town_02_State_Dismantle::Dismantle(const EquipUpgradeInfo& piece) {
    auto& dialog = *DialogMessageManager::I();
    const RuneLabel first = piece.equip.magic1, second = piece.equip.magic2;
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    if (first && second) {
        dialog.objectAreaCenter1->SetParam(Text::BOX_CATEGORY_RUNE, first, 1);
        dialog.objectAreaCenter2->SetParam(Text::BOX_CATEGORY_RUNE, second, 1);
    } else {
        dialog.objectAreaMiddle->SetParam(Text::BOX_CATEGORY_RUNE, first ? first : second, 1);
    }
    Runes::Dismantle(piece);
    AutoSave();
    dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {this, &Town_02_State_Dismantle::OnResultTapped}, false);
}

void Town_02_State_Dismantle::OnResultTapped() {
    PlaySound(Sound::confirm);
    DialogMessageManager::I()->EndDialog();
    m_Pieces.list.Refresh();
}
