#pragma once

#include <string>
#include <vector>

#include "player/journal.h"
#include "tables/EquipLabel.h"
#include "tables/EventListLabel.h"
#include "tables/ItemLabel.h"
#include "tables/PartsLabel.h"

// Where the story goes on, read from the event tables so that the player follows any edit of them.
namespace Plans {

int Chapter();  // each has two dungeons

// The script that is due for an event, unless the player has already run it twice without effect.
ScpLabel DueScript(const Journal& journal, EventListLabel event);
ScpLabel DueScriptAt(const Journal& journal, const std::string& pointOrObject);
bool HasErrandIn(const Journal& journal, DungeonLabel dungeon);

DungeonLabel NewestDungeon();
DungeonLabel NextDungeon(const Journal& journal);  // the first with an errand, else the newest
int MonsterLevel(DungeonLabel dungeon);

// Something that a pending event or an accepted quest asks for. One of the labels is set.
struct Want {
    ItemLabel item;
    PartsLabel parts;
    EquipLabel equip;
    int count;
};
std::vector<Want> Wants();

}  // namespace Plans
