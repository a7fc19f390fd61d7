#include "field/events/register.h"

#include "engine/base/templates/template_binder.h"
#include "field/events/gathering_point.h"
#include "field/events/map_drop_item.h"
#include "field/events/map_enemy_point.h"
#include "field/events/map_treasure_point.h"
#include "field/events/story_points.h"

void RegisterMapEvents() {
    RegisterComponents<MapEventTrigger, MapEnemyPoint, MapTreasurePoint, MapTreasureAnimationStateController,
                       MapPartsSearchPoint, MapPartsPointObjectController, MapDropItem, MapEventPoint, MapNpcPoint,
                       MapEventObject, MapJumpPoint>();
}
