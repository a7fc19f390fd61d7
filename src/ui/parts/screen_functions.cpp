#include "ui/parts/screen_functions.h"

#include <algorithm>
#include <memory>

#include "core/audio/play_sound.h"
#include "core/packages/sprite_changer.h"
#include "engine/base/objects/object.h"
#include "engine/stage/text/label.h"
#include "rules/m_func.h"
#include "state/game_state.h"
#include "tables/ShopRank.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

// Lines that are met show their mark instead of numbers.
void ListNeeds(DialogMessageManager& dialog, const db::ShopRank& next) {
    const GameState& game = *GameState::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    dialog.textTop->SetParam(SystemStringLabel::TEXT_DIALOG_CHECK_RANK);
    dialog.money1->SetParamReportNum(SystemStringLabel::BOX_DIALOG_SALE, MFunc::LankUpCheck_RankMony(),
                                     next.Sales - game.rankMony, false);
    dialog.money2->SetParamReportNum(SystemStringLabel::BOX_DIALOG_HAPPY, MFunc::LankUpCheck_HappyPoint(),
                                     next.HappyPoint - game.happyPoint, true);
    if (next.ServicesPoint != 0)
        dialog.money3->SetParamReportNum(SystemStringLabel::BOX_DIALOG_OFFERING, MFunc::LankUpCheck_ServicesPoint(),
                                         next.ServicesPoint, MFunc::GetFlagParam(FlagLabel::OfferingPoint));
    dialog.money4->SetParamReport(SystemStringLabel::BOX_DIALOG_EVENT, MFunc::LankUpCheck_Event(), next.RankUpText);
}

}  // namespace

Routine MFunc::ViewRankDialog() {
    const db::ShopRank* next = GetNextRank();
    const Ref<DialogMessageManager> dialog = DialogMessageManager::Find();
    if (!next || !dialog) co_return;
    ListNeeds(*dialog, *next);
    const auto tapped = std::make_shared<bool>(false);  // the dialog may outlive this routine, or the other way round
    const UIButtonBase::CallbackDefault answer(dialog.Get(), [dialog, tapped] {
        PlaySound(Sound::confirm);
        dialog->EndDialog();
        *tapped = true;
    });
    dialog->StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, answer, false);
    co_await WaitUntil{[dialog, tapped] { return *tapped || !dialog; }};
}

void MFunc::SetGuage(Object& mask, int now, int max, int guage_size, int guage_min) {
    int width = now < 0 ? 0 : guage_size;
    if (now >= 0 && now < max) {
        width = static_cast<int>(static_cast<float>(now) / static_cast<float>(max) * static_cast<float>(guage_size));
        if (now > 0) width = std::max(width, guage_min);
    }
    mask.SetSize({std::max(width, now >= 1 ? 4 : 1), mask.Size().y});
}

void MFunc::ReachUpTo(Object& name, const Object* next) {
    constexpr float gap = 8;
    const float row = name.Parent()->Size().x;
    const auto left = [row](const Object& object) {
        return row * object.place.Anchor().x + object.place.position.x - object.Size().x * object.place.pivot.x;
    };
    const float start = left(name), width = (next ? left(*next) : row) - gap - start;
    name.SetSize({width, name.Size().y});
    name.place.position.x += start - left(name);
}

void MFunc::SetTab(SpriteChanger& picture, Label& text, bool select, bool disable) {
    const bool faded = disable && !select;
    picture.ChangeSprite(select ? 1 : 0, true);
    picture.SetColor(faded ? GlobalDefine::BCOLOR_TAB_DISABLE : Color());
    text.color = select ? GlobalDefine::FCOLOR_TAB1 : GlobalDefine::FCOLOR_TAB2;
    text.color.a = faded ? 0.5f : 1;
}
