#pragma once

#include <vector>

#include "state/inventory.h"
#include "tables/EnemyUnitLabel.h"

// The guild's quests: offered, accepted, met, reported.
namespace MQuest {

// Lists what the guild (or, with Menu, the party's quest log) shows, and returns how many quests are accepted.
int Quest_Count(std::vector<QuestInfo>& inList, bool Menu);
QuestInfo MakeQuestInfo(EventListLabel label);
bool Quest_CountCheck(EventListLabel label);

void Quest_Set(EventListLabel label);  // accept
void Quest_Del(EventListLabel label);  // give up
void Quest_End(EventListLabel label);  // report: the reward is paid. What was asked for is taken by the guild.

bool Quest_CheckClear(EventListLabel label);  // what it asks for is there
void Quest_CheckEnd();                        // looks again at every accepted quest; a banner tells of new successes

// How many of a thing the accepted quests ask for; the others are NONE.
int Quest_CheckNeed(ItemLabel item, PartsLabel parts, EquipLabel equip);
bool Quest_CheckGet(EnemyUnitLabel unit);  // an accepted quest still wants somebody of that group

}  // namespace MQuest
