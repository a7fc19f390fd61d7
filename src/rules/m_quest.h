#pragma once

#include <vector>

#include "state/inventory.h"
#include "tables/EnemyLabel.h"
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

int Kills(EventListLabel label, EnemyLabel enemy);  // since the quest was accepted
bool Quest_CheckClear(EventListLabel label);        // its end conditions hold
void Quest_CheckEnd();  // checks every accepted quest; shows a banner when one can now be reported

// The largest number of one thing that an accepted quest asks for. The other two arguments are NONE.
int Quest_CheckNeed(ItemLabel item, PartsLabel parts, EquipLabel equip);
bool Quest_CheckGet(EnemyUnitLabel unit);  // an accepted quest still needs kills of a monster in that group

}  // namespace MQuest
