#include "field/map_controller.h"

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_functions.h"
#include "field/events/map_enemy_point.h"
#include "field/events/story_points.h"
#include "field/game_access.h"
#include "field/player/map_player_controller.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "tables/MapPointLink.h"

namespace {

template <class T>
void AddIfThere(std::vector<Ref<T>>& list, const Object& object) {
    if (T* component = object.GetComponent<T>()) list.emplace_back(component);
}

template <class T>
T* FindByName(const std::vector<Ref<T>>& list, std::string_view name) {
    for (const auto& entry : list)
        if (entry && entry->GetObject().Name() == name) return entry;
    return nullptr;
}

}  // namespace

void MapController::OnAwake() {
    Collect(GetObject().Scene());
    m_AwakeEnd = true;
}

void MapController::Collect(Object& tree) {
    AddIfThere(m_MapEventBaseList, tree);
    AddIfThere(m_MapJumpPointList, tree);
    AddIfThere(m_MapNpcPointList, tree);
    AddIfThere(m_MapEventObjectList, tree);
    AddIfThere(m_MapEnemyPointList, tree);
    AddIfThere(m_MapEffectPointList, tree);
    for (const auto& child : tree.Children()) Collect(*child);
}

Routine MapController::StartMap() {
    co_await WaitUntil{[] { return GameSystem::Find() && !GameSystem::I()->isLoad(); }};
    co_await WaitUntil{[] { return MapPlayerController::Find() && MapPlayerController::I()->AwakeEnd(); }};
    MFunc::FindNowMapScene();
    const LightmapSettingsSaveData& light = Field::IsHardMode() ? lightmapLoadData_H : lightmapLoadData_N;
    if (!light.farLightmaps.empty()) light.Load();
    // Monsters read the player's position from now on, and a script that enters the map may not set one.
    if (initJumpPoint) MapPlayerController::I()->Body().SetWorldPosition(initJumpPoint->ArrivalPosition());

    co_await InitializeEventObject();
    MapPlayerController::I()->IInitializeStart(minimapAreaPos, minimapDungeonPos);
    m_StartEnd = true;
}

Routine MapController::InitializeEventObject() {
    // Monsters are put where their records say.
    if (m_StartEnd) SetEnemyInfo();
    for (const auto& event : m_MapEventBaseList) {
        if (!event) continue;
        if (event->GetState() < eMapEventState::INIT && !event->IsRunning())
            Log::Warning("The map event {} has never been active and is skipped", event->GetObject().Name());
        else
            co_await event->Initialize();
    }
}

MapNpcPoint* MapController::GetNpc(std::string_view name) const { return FindByName(m_MapNpcPointList, name); }

MapEventObject* MapController::GetEventObject(std::string_view name) const {
    return FindByName(m_MapEventObjectList, name);
}

Object* MapController::GetEffectPoint(std::string_view name) const {
    const MapEffectPoint* point = FindByName(m_MapEffectPointList, name);
    return point ? &point->GetObject() : nullptr;
}

Object* MapController::FindObject(std::string_view find_name) const { return World::Current().FindObject(find_name); }

void MapController::SetEnemyFreeze(bool flag) {
    for (const auto& enemy : m_MapEnemyPointList)
        if (enemy) enemy->SetFreezeFlag(flag);
}

void MapController::CheckEnemyQuest() {
    for (const auto& enemy : m_MapEnemyPointList)
        if (enemy) enemy->CheckQuest();
}

void MapController::SetEnemyInfo() {
    for (const auto& enemy : m_MapEnemyPointList)
        if (enemy) enemy->SetEnemyInfo();
}

int MapController::StealthPercent() {
    const long frame = World::Current().clock.FrameCount();
    if (std::exchange(m_StealthFrame, frame) != frame)
        m_Stealth = MCharaParam::GetEnchanMagicMax(EnchantMagicCategoryLabel::ENCHANT_STEALTH_MOVE);
    return m_Stealth;
}

void MapController::SetIconView() {
    for (const auto& event : m_MapEventBaseList)
        if (event) event->SetIconView();
}

void MapController::UIImageEnabled(bool flag) {
    for (const auto& image : m_UIImageList)
        if (image) image->SetEnabled(flag);
}

ScpLabel MapController::SetMapPointLinkToPlayer(MapPointLinkLabel label) {
    const bool isRow = label > MapPointLinkLabel::NONE && label < MapPointLinkLabel::Num;
    const MapJumpPoint* point = isRow ? FindByName(m_MapJumpPointList, NameOf(label)) : nullptr;
    const ScpLabel script = point ? MFunc::CheckEvent(Excel::I()->GetData(label).EventListLabel) : ScpLabel::NONE;
    if (script != ScpLabel::NONE) MapPlayerController::I()->MoveStop(true);  // first: it drops a pending warp
    SetStartPosition(point ? point : initJumpPoint.Get());
    return script;
}

void MapController::SetStartPosition(const MapJumpPoint* point) {
    if (point) SetStartPosition(point->ArrivalPosition(), Field::Game().mapStartPointRotation);
}

void MapController::SetStartPosition(glm::vec3 position, glm::vec2 rotation) {
    MapPlayerController::I()->Arrive(position, rotation);
}
