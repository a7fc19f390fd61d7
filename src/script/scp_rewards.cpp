// The "itm" and "qst" commands: they give, take and count what the party owns, and move the guild's quests on.

#include "core/game/global_param.h"
#include "data/excel.h"
#include "engine/stage/animation/animator.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "rules/numbers.h"
#include "script/scp_commands.h"
#include "script/scp_func.h"
#include "tables/Equip.h"
#include "tables/Formation.h"
#include "tables/Item.h"
#include "tables/Parts.h"

namespace {

// The label of a row; NONE for a name that its table lacks, which the lookup logs.
template <class Row, class Label>
Label LabelOf(const Row* row, Label Row::* label) {
    return row ? row->*label : Label::NONE;
}
ItemLabel Item(std::string_view name) { return LabelOf(Excel::I()->GetDataItem(name, true), &db::Item::ItemLabel); }
EquipLabel Equip(std::string_view name) {
    return LabelOf(Excel::I()->GetDataEquip(name, true), &db::Equip::EquipLabel);
}
PartsLabel Parts(std::string_view name) {
    return LabelOf(Excel::I()->GetDataParts(name, true), &db::Parts::PartsLabel);
}
FormationLabel Formation(std::string_view name) {
    return LabelOf(Excel::I()->GetDataFormation(name, true), &db::Formation::FormationLabel);
}

void Give(ITEM_TYPE type, int label, int count) {
    if (label != 0) MItem::AddItem(type, label, count);
}

template <int sign>
int ChangeGoods(ScpCall& call) {
    const std::string_view kind = call.Text();
    if (kind == "MONY") {
        MItem::AddMoney(1LL * sign * call.Number());
        return 0;
    }
    const std::string_view name = call.Text();
    const int count = Rules::Saturate(1LL * sign * call.Number());
    if (kind == "ITEM") Give(ITEM_TYPE::ITEM, Item(name), count);
    if (kind == "EQUIP") Give(ITEM_TYPE::EQUIP, Equip(name), count);
    if (kind == "PARTS") Give(ITEM_TYPE::PARTS, Parts(name), count);
    if (sign < 0) return 0;  // what has been learned cannot be taken away
    if (kind == "EQUIP_RECIPE") Give(ITEM_TYPE::RECIPE_EQUIP, Equip(name), 1);
    if (kind == "PARTS_RECIPE") Give(ITEM_TYPE::RECIPE_PARTS, Parts(name), 1);
    if (kind == "FORMATION") Give(ITEM_TYPE::FORMATION, Formation(name), 1);
    return 0;
}

int CountGoods(ScpCall& call) {
    const std::string_view kind = call.Text();
    if (kind == "MONY") return GlobalParam::I()->mony;
    if (kind == "ITEM") return MItem::GetInfo(Item(call.Text())).have;
    if (kind == "EQUIP") return MItem::GetInfo(Equip(call.Text())).have;
    if (kind == "PARTS") return MItem::GetInfo(Parts(call.Text())).have;
    return 0;
}

int AcceptQuest(ScpCall&) {
    MQuest::Quest_Set(GlobalParam::I()->questSelect);
    return 0;
}

int AbandonQuest(ScpCall&) {
    MQuest::Quest_Del(GlobalParam::I()->questSelect);
    return 0;
}

int ReportQuest(ScpCall&) {
    MQuest::Quest_End(GlobalParam::I()->questSelect);
    if (const auto& effect = GlobalParam::I()->questClearEffect) {
        effect->SetActive(false);  // switching it off and on restarts it
        effect->SetActive(true);
    }
    return 0;
}

bool HasReportEffectEnded(ScpCall&) {
    const auto& effect = GlobalParam::I()->questClearEffect;
    if (!effect) return true;
    if (const auto* animator = effect->GetComponentInChildren<Animator>(); animator && animator->IsPlaying())
        return false;
    effect->SetActive(false);
    return true;
}

constexpr ScpHandler goods[] = {{"ADD", ChangeGoods<1>}, {"SUB", ChangeGoods<-1>}, {"GET", CountGoods}};
constexpr ScpHandler quests[] = {
    {"SET", AcceptQuest}, {"DEL", AbandonQuest}, {"GET", ReportQuest, HasReportEffectEnded}};

}  // namespace

void AddRewardCommands() {
    ScpFuncItm.Add(goods);
    ScpFuncQst.Add(quests);
}
