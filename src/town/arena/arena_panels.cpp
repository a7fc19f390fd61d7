#include "town/arena/arena_panels.h"

#include <fmt/format.h>

#include "catalog/deal_sheet.h"
#include "core/audio/play_sound.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/ArenaLeague.h"
#include "tables/ArenaShop.h"
#include "tables/SystemStringLabel.h"
#include "town/arena/arena_rules.h"

using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

void UILeftFuncWindow::SetParam(SystemStringLabel label, int num) {
    LabelSetText(nameText, label);
    numText->SetNumber(num);
}

void UIInfoArena::Initialize(ArenaLeagueLabel label) {
    SetView(true);
    SetName(nameText, iconImage, Row(label).ListNameText, GlobalDefine::ARENA_ICON);
    ShowOpponents(label);
    ShowSpoils(label);
    ShowPage();
}

void UIInfoArena::ShowOpponents(ArenaLeagueLabel label) {
    LabelSetText(body1Label, Text::LABEL_INFO_ARENAENEMY);
    std::vector<EnemyLabel> enemies = ArenaRules::Opponents(label);
    enemies.resize(body1.size());
    for (std::size_t i = 0; i < body1.size(); ++i) body1[i]->Initialize(enemies[i]);
}

void UIInfoArena::ShowSpoils(ArenaLeagueLabel label) {
    LabelSetText(body2Label1, Text::LABEL_INFO_ARENADROP);
    LabelSetText(body2Label2, Text::LABEL_LIST_OWNED);
    std::vector<EnemyDropInfo> drops = ArenaRules::Spoils(label);
    drops.resize(body2.size());
    for (std::size_t i = 0; i < body2.size(); ++i) {
        if (drops[i].item)
            body2[i]->Initialize(drops[i].item);
        else if (drops[i].parts)
            body2[i]->Initialize(drops[i].parts);
        else
            body2[i]->Initialize(drops[i].rune);
    }
}

void UIInfoArena::TurnPage() {
    PlaySound(Sound::confirm);
    m_Page = 1 - m_Page;
    ShowPage();
}

void UIInfoArena::ShowPage() {
    bodyGroup[0]->SetActive(m_Page == 0);
    bodyGroup[1]->SetActive(m_Page == 1);
    pageButton->SetDebugText(fmt::format("{}/{}", m_Page + 1, bodyGroup.size()));
}

void UINumberWindow_ArenaShop::SetParam(ArenaShopLabel offer, int number) {
    const PartsLabel parts = ArenaRules::PartsOf(offer);
    GetComponent<DealSheet>()->Show(
        {Text::LABEL_NUMBER_EXCHANGE, Text::LABEL_NUMBER_USEPOINT, Text::LABEL_NUMBER_POINT},
        {.name = MItem::GetListName(parts, false),
         .unitPrice = Row(offer).ArenaPoint,
         .number = number,
         .ownedAfter = MItem::GetInfo(parts).have + number,
         .balanceAfter = ArenaRules::PointsAfter(offer, number)});
}
