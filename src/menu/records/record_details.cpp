/*
 * Fills the panels for an event note and for a trophy. The note and level panels set their
 * visibility first and return early when there is nothing to show, so a hidden panel keeps its old
 * texts. The trophy panel hands its label to one sub-panel per level, and each of those reads its
 * own goal and reward.
 */
#include "menu/records/record_details.h"

#include <algorithm>

#include "menu/rules/records.h"
#include "menu/rules/rewards.h"
#include "panels/fill.h"
#include "rules/drops.h"
#include "rules/game.h"
#include "rules/m_trophy.h"
#include "tables/EventNote.h"
#include "tables/SystemStringLabel.h"
#include "tables/TrophyPresent.h"
#include "tables/TrophyTable.h"
#include "ui/parts/item_names.h"

using namespace GlobalDefine;
using Rules::Row;
using Text = SystemStringLabel;

void UIInfoStory::Initialize(EventNoteLabel label) {
    // An empty label counts as no progress, so it hides the panel and its table row is never read.
    const int progress = label ? MenuRules::NoteProgress(label) : 0;
    SetView(progress > 0);
    if (progress == 0) return;
    const db::EventNote& note = Row(label);
    LabelSetText(storyLabel, Text::LABEL_INFO_STORYINFO);
    LabelSetText(categoryLabel, Text::BOX_STORYINFO_CATEGORY);
    LabelSetText(categoryText, note.StoryInfo == 0 ? Text::TEXT_STORYINFO_EVENT : Text::TEXT_STORYINFO_QUEST);
    LabelSetText(conditionsLabel, Text::LABEL_INFO_STORY_CONDITION);
    LabelSetText(conditionsText, MenuRules::NoteCondition(label));
    LabelSetText(helpLabel, Text::LABEL_INFO_STORY);
    LabelSetText(helpText, note.EventInfo);
    // The text is filled in at any progress but enabled only at 2. At 1 the player can read the
    // condition but not the story.
    helpText->SetEnabled(progress == 2);
}

void UIInfoTrophyLevel::Initialize(TrophyTableLabel label, int level) {
    const db::TrophyTable& trophy = Row(label);
    // Levels count from 1: with a highest rank of 3, level 3 reads TrophyPresent[2] and a fourth
    // panel hides before the array is read.
    SetView(level <= trophy.TrophyMaxRank);
    if (level > trophy.TrophyMaxRank) return;
    stars->SetParam(trophy.TrophyMaxRank, level);
    if (MTrophy::Check(label, level))
        Panel::SetText(clearText, Text::TEXT_TROPHY_CLEAR, FCOLOR_RED());
    else
        Panel::SetText(clearText, Text::TEXT_TROPHY_NOCLEAR, FCOLOR_BLUE());
    const TrophyPresentLabel reward = trophy.TrophyPresent[level - 1];
    LabelSetText(messageText, Row(reward).TrophyText);
    LabelSetText(itemLabel, Text::BOX_REWARD);

    const MenuRules::Goods goods = MenuRules::GoodsOf(reward);
    // Icon and number are cleared as well, because the panel may still hold those of another
    // trophy.
    if (goods.empty()) {
        Panel::SetText(itemText, qLanguageText{"※ 未設定", "※ 未設定"}, FCOLOR_RED());
        Panel::SetIcon(iconImage, {});
        numText->SetText({});
        return;
    }
    // There is room for one kind of goods: the parts, or else the first.
    const auto parts = std::ranges::find(goods, ITEM_TYPE::PARTS, &DropItemInfo::type);
    // `goods` is not empty here, so front() is valid. A rune followed by parts gives the parts.
    const DropItemInfo& kind = parts == goods.end() ? goods.front() : *parts;
    Rules::VisitLabel(kind, [&](auto thing) { MItem::SetName(itemText, iconImage, thing, FCOLOR_DEFAULT(), false); });
    numText->SetNumber(kind.num);
}

void UIInfoTrophy::Initialize(TrophyTableLabel label) {
    SetView(label != TrophyTableLabel::NONE);
    // The sub-panels get levels 1, 2, 3 and so on, in their order in the list.
    for (int level = 0; const auto& entry : infoClass) entry->Initialize(label, ++level);
}
