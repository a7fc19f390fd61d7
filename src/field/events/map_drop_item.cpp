/*
 * Plays the life of one dropped find: a random throw under physics, a short wait, a straight
 * flight to the player and a notice on contact. Initialize has to follow Create, because Update
 * and Collect do nothing while m_Find has no label. Update moves from phase to phase by
 * m_Flight.delay and then m_Target, and Collect accepts the player only once m_Target is set.
 */
#include "field/events/map_drop_item.h"

#include <glm/geometric.hpp>

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "field/game_access.h"
#include "field/hud/field_hud.h"
#include "field/player/map_player_controller.h"
#include "rules/drops.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"

namespace {

// In hundredths: the spread along x and z, and the range of y.
struct Scatter {
    int across, minY, maxY;

    // Centres x and z on zero: with across 50, a roll of 10 gives -15, so -0.15 units, while a y
    // roll of 5 on minY 60 gives 0.65. The rolls are separate statements because C++ leaves the
    // order of argument evaluation open, and the table's numbers must go to the axes in a fixed
    // order.
    glm::vec3 Draw() const {
        RandomTableManager& random = *RandomTableManager::I();
        const int x = random.GetRange(0, across) - across / 2;
        const int y = minY + random.GetRange(0, maxY - minY);
        const int z = random.GetRange(0, across) - across / 2;
        return glm::vec3(x, y, z) / 100.0f;
    }
};
constexpr Scatter startOffset{50, 60, 80}, impulse{150, 400, 500};

}  // namespace

MapDropItem* MapDropItem::Create(std::string_view templateName, Object& parent) {
    return Pool_Resources::I().Load2Create<MapDropItem>("map_event", templateName, &parent);
}

void MapDropItem::OnAwake() { m_Collider->onEnter.Add({this, &MapDropItem::Collect}); }

void MapDropItem::Initialize(const DropItemInfo& find, Flight flight) {
    m_Find = find;
    if (find.label_id == 0) return;
    Rules::VisitLabel(find, [this](auto label) {
        m_Image->sprite = Field::Game().GetSystemAtlas01(Excel::I()->GetData(label).IconName);
    });
    GetObject().place.position = startOffset.Draw();
    m_Rigidbody->AddImpulse(impulse.Draw());
    m_Flight = flight;
    m_Target = nullptr;
}

void MapDropItem::Update() {
    if (m_Find.label_id == 0) return;
    if (isDelay()) {
        m_Flight.delay -= Field::FrameTime();
    } else if (!m_Target) {
        m_Target = &MapPlayerController::I()->GetPlayerObject();
        // From here Update sets the position itself, so gravity and leftover motion must not pull
        // against it, and a solid collider could be held up on the way.
        m_Rigidbody->useGravity = false;
        m_Rigidbody->Sleep();
        m_Collider->solid = false;
    } else {
        const glm::vec3 position = GetObject().WorldPosition();
        const glm::vec3 way = m_Target->WorldPosition() + glm::vec3(0, m_Flight.height, 0) - position;
        const float distance = glm::length(way);
        // At speed 0.17 a gap of 0.5 shrinks by 0.17, and a gap of 0.1 is closed in one step. That
        // last case also keeps a distance of zero out of the division.
        GetObject().SetWorldPosition(position + (distance > m_Flight.speed ? way * (m_Flight.speed / distance) : way));
    }
}

void MapDropItem::Collect(Object& body) {
    if (!m_Target || body.tag != "Player" || m_Find.label_id == 0) return;
    if (Field::IsSceneIdle())
        GameSystem::I()->AddPlaySE(
            static_cast<SELabel>(SELabel::SE_SYSTEM_028 + RandomTableManager::I()->GetRange(0, 3)));
    Rules::VisitLabel(
        m_Find, [this](auto label) { FieldMapUISetController::I()->uiFuncWindowManager->GetParts(label, m_Find.num); });
    // With the label cleared, a further contact before the object is gone cannot announce the find
    // twice.
    m_Find = {};
    World::Current().Destroy(&GetObject());
}
