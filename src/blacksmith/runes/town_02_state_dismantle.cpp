/*
 * Lets the player choose a piece from a list, asks for confirmation and breaks the piece up. If
 * runes are received, a result window opens and the list is refreshed once it is tapped; otherwise
 * the refresh follows at once.
 */
#include "blacksmith/runes/town_02_state_dismantle.h"

#include "blacksmith/rules/rune_work.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/confirmation.h"
#include "ui/dialog/dialog_message_manager.h"

using Text = SystemStringLabel;

void Town_02_State_Dismantle::BuildPanels() {
    const auto ask = [this](EquipUpgradeInfo piece) {
        // The piece is copied into the callback because the answer comes after this function has
        // returned.
        AskConfirmation(Text::TEXT_DIALOG_CHECK_DISMANTLE, SELabel::SE_SYSTEM_018,
                        {this, [this, piece] { Dismantle(piece); }});
    };
    m_Pieces.details.m_Page = 1;
    // The same test decides what is listed and what is enabled, so no row appears that cannot be
    // chosen.
    m_Pieces.OpenPieces(Rules::Game().sortTown02DismantleEquip, {MItem::IsMagicEquip, MItem::IsMagicEquip, ask});
    Initialize_TopWindow(Text::BUTTON_DISMANTLE, Text::ANNOUNCE_BLACKSMITH05);
}

// The result is shown first: its lines add what is gained to what the inventory holds.
void Town_02_State_Dismantle::Dismantle(const EquipUpgradeInfo& piece) {
    std::vector received{piece.equip.magic1, piece.equip.magic2};
    // Empty places and runes without room for one more are dropped, so the window names only what
    // is gained.
    std::erase_if(received, [](RuneLabel rune) { return !rune || MItem::OverCheck(rune, 1); });
    if (!received.empty()) ShowResult(received);
    Runes::Dismantle(piece);
    if (received.empty()) m_Pieces.list.Refresh();
}

void Town_02_State_Dismantle::ShowResult(const std::vector<RuneLabel>& received) {
    auto& dialog = *DialogMessageManager::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    // There are one or two entries here: the caller skips an empty list, and a piece has two rune
    // places.
    if (received.size() == 1) {
        dialog.objectAreaMiddle->SetParam(Text::BOX_CATEGORY_RUNE, received[0], 1);
    } else {
        dialog.objectAreaCenter1->SetParam(Text::BOX_CATEGORY_RUNE, received[0], 1);
        dialog.objectAreaCenter2->SetParam(Text::BOX_CATEGORY_RUNE, received[1], 1);
    }
    dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {this, &Town_02_State_Dismantle::OnResultTapped}, false);
}

void Town_02_State_Dismantle::OnResultTapped() {
    PlaySound(Sound::confirm);
    DialogMessageManager::I()->EndDialog();
    m_Pieces.list.Refresh();
}
