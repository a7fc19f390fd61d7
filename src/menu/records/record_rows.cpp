#include "menu/records/record_rows.h"

#include <algorithm>
#include <fmt/format.h>

#include "menu/rules/records.h"
#include "menu/rules/rewards.h"
#include "panels/fill.h"
#include "rules/drops.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_trophy.h"
#include "tables/Equip.h"
#include "tables/EventNote.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"
#include "tables/TrophyPresent.h"
#include "tables/TrophyTable.h"
#include "ui/parts/item_names.h"

using Rules::Row;

void RecordRow::SetCallback(GlobalDefine::CallbackSelectID callback, int id) {
    GetComponent<Button>()->onTap.Add({this, [callback, id] { callback(id); }});
}

void UIBookListParam::Initialize(EquipLabel label) {
    Show(Row(label).BookID, MItem::GetRecipeName(EquipInfo{label}, true), MBook::GetRecipe(label) > 0,
         MBook::GetNewRecipe(label));
}

void UIBookListParam::Initialize(PartsLabel label) {
    Show(Row(label).PartsID, MItem::GetRecipeName(label, true), MBook::GetRecipe(label) > 0,
         MBook::GetNewRecipe(label));
}

void UIBookListParam::Initialize(RuneLabel label) {
    Show(Row(label).BookID, MItem::GetListName(label, true), MBook::Get(label) > 0, MBook::GetNew(label));
}

void UIBookListParam::Initialize(EnemyLabel label) {
    Show(label, MItem::GetListName(label, true), MenuRules::CountRecords(label) == MenuRules::recordsPerMonster, false);
}

void UIBookListParam::Initialize(EventNoteLabel label) {
    Show(Row(label).EventNoteID, MItem::GetListName(label, true), MenuRules::NoteProgress(label) == 2, false);
}

void UIBookListParam::Show(int number, const ListName& name, bool isComplete, bool isNew) {
    noText->SetText(fmt::format("No.{:03}", number));
    MItem::ShowName(nameText, iconImage, name, GlobalDefine::FCOLOR_DEFAULT());
    checkImage->SetEnabled(isComplete);
    newIcon->SetActive(isNew);
}

namespace {

// Of a reward with several kinds of goods, the row names the last in the order parts, item, equipment, rune.
void ShowReward(Label& text, const MenuRules::Goods& goods) {
    if (goods.empty()) return text.SetText({});
    const DropItemInfo& kind =
        goods.size() > 1 && goods.back().type == ITEM_TYPE::PARTS ? goods.end()[-2] : goods.back();
    const ListName name = Rules::VisitLabel(kind, [](auto label) { return MItem::GetListName(label, false); });
    GlobalDefine::LabelSetText(&text, *name.text, fmt::format("×{}", kind.num));
}

}  // namespace

void UITrophyListParam::Initialize(TrophyTableLabel label, GlobalDefine::CallbackSelectID get_callback, int id) {
    const db::TrophyTable& trophy = Row(label);
    Panel::SetName(nameText, iconImage, trophy.TrophyName, trophy.IconName);
    stars->SetParam(trophy.TrophyMaxRank, MTrophy::GetNowLevel(label));

    const TrophyPresentLabel next = MenuRules::NextReward(label);
    ShowReward(*presentText, MenuRules::GoodsOf(next));

    const bool canClaim = MenuRules::CanClaim(label);
    getButton->SetObjectActive(canClaim);
    getButton->SetText(SystemStringLabel::BUTTON_REWARD_GET);
    getButton->SetCallback(std::move(get_callback), id);

    const int counter = Rules::Game().trophyParam[label];
    const int goal = Row(next ? next : trophy.TrophyPresent[trophy.TrophyMaxRank - 1]).TrophyVal;
    barObject->SetActive(!canClaim);
    nowText->SetNumber(counter);
    maxText->SetNumber(goal);
    uiGauge->SetGuage(counter, goal);
}
