#include "town/arena/arena_rules.h"

#include <algorithm>
#include <set>

#include "catalog/deals.h"
#include "core/common/system_define.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Arena.h"
#include "tables/ArenaLeague.h"
#include "tables/ArenaShop.h"
#include "tables/Enemy.h"
#include "tables/EnemyUnit.h"

using namespace Rules;

namespace ArenaRules {
namespace {

bool IsAllOpen() { return DebugSwitch(eDebugType::ArenaOpen) && SystemDefine::I().GetSystemDefineData("DEBUG_MODE"); }

bool IsWon(int league) { return At(Game().arenaClear, league) != 0; }

int Owned(ArenaShopLabel offer) { return MItem::GetInfo(PartsOf(offer)).have; }

}  // namespace

bool IsOpen(ArenaLabel arena) {
    const db::Arena& row = Row(arena);
    return IsAllOpen() || (MFunc::IfFlagParam(row) && (!row.ArenaLeagueLabel || IsWon(row.ArenaLeagueLabel)));
}

bool IsOpen(ArenaLeagueLabel league) {
    return IsAllOpen() || IsWon(league - 1) || league == Leagues(Row(league).ArenaLabel).front();
}

bool HasEntryLeft() { return IsAllOpen() || Game().arenaNum < GlobalDefine::ARENA_NUM_MAX; }

std::vector<ArenaLeagueLabel> Leagues(ArenaLabel arena) {
    std::vector<ArenaLeagueLabel> leagues;
    ForEachLabel<ArenaLeagueLabel>([&](ArenaLeagueLabel league) {
        if (Row(league).ArenaLabel == arena) leagues.push_back(league);
    });
    return leagues;
}

std::vector<EnemyLabel> Opponents(ArenaLeagueLabel league) {
    const auto& cells = Row(Row(league).Unit).Enemy;
    std::set<EnemyLabel> enemies(cells.begin(), cells.end());
    enemies.erase(EnemyLabel::NONE);
    return {enemies.begin(), enemies.end()};
}

std::vector<EnemyDropInfo> Spoils(ArenaLeagueLabel league) {
    std::vector<EnemyDropInfo> drops;
    const auto add = [&](const EnemyDropInfo& drop) {
        const auto isSame = [&](const EnemyDropInfo& other) { return MCompare::EnemyDropInfo(drop, other) == 0; };
        if (std::ranges::none_of(drops, isSame)) drops.push_back(drop);
    };
    for (const EnemyLabel label : Opponents(league)) {
        const db::Enemy& enemy = Row(label);
        for (std::size_t i = 0; i < enemy.DropItem.size(); ++i) {
            if (enemy.DropItem[i]) add({.item = enemy.DropItem[i]});
            if (enemy.DropParts[i]) add({.parts = enemy.DropParts[i]});
            if (enemy.DropRune[i]) add({.rune = enemy.DropRune[i]});
        }
    }
    Sort(drops, MCompare::EnemyDropInfo);
    return drops;
}

// The map mode stays hard until the party next sets out for a dungeon.
void Enter(ArenaLeagueLabel league) {
    GameState& game = Game();
    if (!IsAllOpen()) ++game.arenaNum;
    game.arenaLeague = league;
    game.enemyUnitBGName = GlobalDefine::ARENA_BG_NAME;
    game.enemyUnitLabel = Row(league).Unit;
    game.endEventLabel = EventListLabel::NONE;
    game.enemyPointLabel = EnemyPointLabel::NONE;
    game.mapMode = MAP_MODE::HARD;
}

void Leave() {
    for (CharacterInfo& member : Game().playerInfo) member.saveParam.hpNow = std::max(member.saveParam.hpNow, 1);
    Game().arenaLeague = ArenaLeagueLabel::NONE;
}

std::vector<ArenaShopLabel> Offers() {
    std::vector<ArenaShopLabel> offers;
    ForEachLabel<ArenaShopLabel>([&](ArenaShopLabel offer) {
        const db::ArenaShop& row = Row(offer);
        if (row.EnumType != partsOffer || row.ExchangeID <= 0 || !MFunc::IfFlagParam(row)) return;
        if (!row.OnceTimeOnly || Owned(offer) == 0) offers.push_back(offer);
    });
    Sort(offers, MCompare::ArenaShopParts);
    return offers;
}

PartsLabel PartsOf(ArenaShopLabel offer) { return static_cast<PartsLabel>(Row(offer).ExchangeID); }

int MostUnits(ArenaShopLabel offer) {
    const int cap = Row(offer).OnceTimeOnly ? 1 : MItem::GetItemHaveMax(ITEM_TYPE::PARTS);
    return Catalog::MostAffordable(Game().arenaPoint, Row(offer).ArenaPoint, Owned(offer), cap);
}

int PointsAfter(ArenaShopLabel offer, int number) {
    return std::max(Game().arenaPoint - Row(offer).ArenaPoint * number, 0);
}

void Exchange(ArenaShopLabel offer, int number) {
    Game().arenaPoint = PointsAfter(offer, number);
    MItem::AddItem(ITEM_TYPE::PARTS, PartsOf(offer), number);
    MQuest::Quest_CheckEnd();
}

}  // namespace ArenaRules
