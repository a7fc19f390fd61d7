#include "field/events/story_points.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/package_places.h"
#include "data/excel.h"
#include "engine/stage/view/ground_ahead.h"
#include "field/game_access.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "rules/m_func.h"
#include "tables/EventObject.h"
#include "tables/EventPoint.h"
#include "tables/EventPointLabel.h"
#include "tables/MapPointLink.h"
#include "tables/Npc.h"
#include "tables/NpcLabel.h"
#include "tables/SceneFile.h"

namespace {

MapPlayerController& Player() { return *MapPlayerController::I(); }

void StartScriptAt(const Object& place, ScpLabel script) {
    Player().MoveStop(true);
    Player().SetDirect(place);
    Player().StartScript(script);
}

// Returns false if the event has no script to run now.
bool StartByTap(const Object& place, EventListLabel event) {
    const ScpLabel script = MFunc::CheckEvent(event);
    if (script == ScpLabel::NONE) {
        Player().SetEscapeCallBack_to_Menu();
        return false;
    }
    Field::AutoSave();
    StartScriptAt(place, script);
    return true;
}

}  // namespace

void MapEventPoint::LookUpRow() {
    m_EventPoint = Expect(Excel::I()->GetDataEventPoint(RowName(), true), "MapEventPoint", "EventPoint");
    if (!m_EventPoint || !m_EventPoint->PopIconFlag) return;
    // Whoever stands there, a boss perhaps, can be spoken to from behind as well.
    constexpr float reach = 2.5f;  // map units; about the size of the largest figure
    for (const auto& person : MapController::I()->People())
        if (person) ReachAround(person->GetObject().WorldPosition(), reach);
}

void MapEventPoint::Update() {
    if (m_Sign) m_Sign->SetActive(m_EventPoint && m_EventPoint->PopIconFlag && !Field::IsScriptRunning());
}

void MapEventPoint::Refresh() {
    SetPresent(m_EventPoint && m_EventPoint->EventPointLabel != EventPointLabel::NONE &&
               MFunc::IfFlagParam(*m_EventPoint));
}

void MapEventPoint::OnButtonTap() {
    if (StartByTap(GetObject(), m_EventPoint->EventListLabel)) SetColliderEnable(false);
}

void MapEventPoint::OnPlayerTriggerEnter() {
    m_Touched = !m_EventPoint->PopIconFlag;
    if (!m_Touched) MapEventBase::OnPlayerTriggerEnter();
}

void MapEventPoint::OnPlayerTriggerExit() {
    if (m_EventPoint->PopIconFlag) MapEventBase::OnPlayerTriggerExit();
}

// If a battle is about to begin when the player touches the point, the script starts after the battle.
void MapEventPoint::OnPlayerTriggerStay() {
    if (Player().IsHandedOver() || !std::exchange(m_Touched, false)) return;
    // The area comes back when the running script ends, and reports the player again.
    if (Field::IsScriptRunning()) return SetColliderEnable(false);
    const ScpLabel script = MFunc::CheckEvent(m_EventPoint->EventListLabel);
    if (script == ScpLabel::NONE) return;
    SetColliderEnable(false);
    StartScriptAt(GetObject(), script);
}

void MapNpcPoint::LookUpRow() {
    m_Npc = Expect(Excel::I()->GetDataNpc(RowName(), true), "MapNpcPoint", "Npc");
    if (m_Npc && !charaController)
        charaController = MapCharacterController::Load(m_Npc->FieldTemplatePath, &GetObject());
    if (charaController) charaController->SetScale(figureScale);
}

void MapNpcPoint::Refresh() {
    const bool present = m_Npc && m_Npc->NpcLabel != NpcLabel::NONE && MFunc::IfFlagParam(*m_Npc);
    SetPresent(present);
    SetCharaView(present);
}

void MapNpcPoint::SetCharaView(bool flag) {
    colliderObject->SetActive(flag);
    if (!charaController) return;
    charaController->SetHide(!flag);
    if (flag) charaController->SetDirect(initDirect);
}

void MapNpcPoint::SetDirectFreezeFlag(bool flag) {
    if (charaController) charaController->SetDirectFreezeFlag(flag);
}

void MapEventObject::LookUpRow() {
    m_EventObject = Expect(Excel::I()->GetDataEventObject(RowName(), true), "MapEventObject", "EventObject");
}

void MapEventObject::Refresh() {
    const bool present = m_EventObject && MFunc::IfFlagParam(*m_EventObject);
    SetPresent(present);
    if (present) SetObjectView(true);
}

void MapEventObject::SetObjectView(bool flag) {
    if (colliderObject) colliderObject->SetActive(flag);
    if (viewObject) viewObject->SetActive(flag);
}

void MapEventObject::StartAnimation(std::string_view name) {
    if (animator) animator->Play(name);
}

void MapEventObject::OnButtonTap() { StartByTap(GetObject(), m_EventObject->EventListLabel); }

void MapJumpPoint::LookUpRow() {
    pointPosition->SetActive(false);
    const glm::vec3 outwards = -pointPosition->place.position;
    if (m_Arrow) m_Arrow->place.rotation = glm::degrees(std::atan2(outwards.z, outwards.x));
    m_MapPointLink = Expect(Excel::I()->GetDataMapPointLink(RowName(), true), "MapJumpPoint", "MapPointLink");
}

void MapJumpPoint::Refresh() {
    SetPresent(m_MapPointLink && m_MapPointLink->MapPointLinkLabel != m_MapPointLink->ToMapPointLinkLabel &&
               MFunc::IfFlagParam(*m_MapPointLink));
}

// Most of a map's loading is its ground, which is decoded while the player stands at the exit.
void MapJumpPoint::OnPlayerTriggerEnter() {
    MapEventBase::OnPlayerTriggerEnter();
    const auto& arrival = Excel::I()->GetData(m_MapPointLink->ToMapPointLinkLabel);
    const std::string map = PackagePlaces::PackageOfScene(Excel::I()->GetData(arrival.SceneFileLabel).SceneName);
    const std::string light = map + (Field::IsHardMode() ? "_hard_light" : "_light");
    const auto package = AssetBundleSystemManager::I()->OpenAhead(map);
    if (package && package->Has("terrain") && package->Has(light + ".webp"))
        GroundAhead::Begin(map + "/terrain", light, package->ReadLater("terrain"), package->ReadLater(light + ".webp"));
}

void MapJumpPoint::OnPlayerTriggerExit() {
    MapEventBase::OnPlayerTriggerExit();
    GroundAhead::Drop();
}

void MapJumpPoint::OnButtonTap() {
    Field::AutoSaveAlways();
    Player().MapJump(m_MapPointLink->MapPointLinkLabel);
}
