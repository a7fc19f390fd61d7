/*
 * Gives map events their common life: it wires the area and the button, finds the table row, and
 * keeps animation, collider, marker and the list of active events in step with the state. OnAwake
 * does the wiring, Prepare looks up the row and moves the state to INIT, and Initialize waits for
 * that before it calls the derived class's Refresh. After that, changes of state with their
 * effects go through SetEnable.
 */
#include "field/events/map_event_base.h"

#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "core/game/game_system.h"
#include "core/scenes/scene_functions.h"
#include "field/hud/minimap.h"
#include "field/player/map_player_controller.h"

void MapEventTrigger::OnAwake() {
    auto* area = GetComponent<ContactArea>();
    if (!area) return;
    const auto relay = [this](Subscribers<>& listeners) {
        // Holds a reference to the member list and not a copy of its contents, so listeners that
        // are added later are reached as well.
        return Callback<Object&>(this, [&listeners](Object& body) {
            if (body.tag == "Player") listeners();
        });
    };
    area->onEnter.Add(relay(playerTriggerEnter));
    area->onLeave.Add(relay(playerTriggerExit));
    area->onStay.Add(relay(playerTriggerStay));
}

void MapEventBase::OnAwake() {
    if (m_MapEventTrigger) {
        m_Collider = m_MapEventTrigger->GetComponent<ContactArea>();
        // The area stays off until SetEnable(NON_ACTIVE), so no contact arrives before the row is
        // looked up.
        SetColliderEnable(false);
        m_MapEventTrigger->playerTriggerEnter.Add({this, &MapEventBase::OnPlayerTriggerEnter});
        m_MapEventTrigger->playerTriggerStay.Add({this, &MapEventBase::OnPlayerTriggerStay});
        m_MapEventTrigger->playerTriggerExit.Add({this, [this] {
                                                      if (IsRunning()) OnPlayerTriggerExit();
                                                  }});
    }
    if (m_UIButton) {
        // Drops handlers the button already had, so that a tap reaches this event alone.
        m_UIButton->onTap = {};
        m_UIButton->onTap.Add({this, [this] {
                                   if (!MapPlayerController::I()->IsFrozen()) OnButtonTap();
                               }});
    }
    m_State = eMapEventState::AWAKE;
}

Routine MapEventBase::Prepare() {
    if (Marker()) {
        // An event with a marker waits for the minimap here, and its row lookup waits with it.
        co_await WaitUntil{[] { return qLib_MiniMap::Find() != nullptr; }};
        m_MiniMapIcon->Initialize();
    }
    co_await WaitUntil{[] { return GameSystem::Find() && !GameSystem::I()->isLoad(); }};
    LookUpRow();
    // Must stay last, since it lets the waiting Initialize go on to Refresh, which needs the row.
    m_State = eMapEventState::INIT;
}

Routine MapEventBase::Initialize() {
    // Relies on the order of the enum: NONE and AWAKE wait, while later states pass, so repeated
    // calls after a battle go straight to Refresh.
    co_await WaitUntil{[this] { return m_State >= eMapEventState::INIT; }};
    Refresh();
}

void MapEventBase::ReportMissingRow(std::string_view className, std::string_view table) const {
    Log::Error("[{}] {} のラベルが {}_DB にありません", className, RowName(), table);
}

void MapEventBase::SetEnable(eMapEventState state) {
    using enum eMapEventState;
    constexpr auto START = eUIAnimationPlayType::START, END = eUIAnimationPlayType::END;
    switch (state) {
        case NON_ACTIVE:
            ShowMarker(true);
            StartAnimation(START, false, false);
            SetColliderEnable(true);
            break;
        case PLAYER_IN:
            MFunc::ActiveEvent_Set(this);
            StartAnimation(START, true, false);
            break;
        case PLAYER_OUT:
            StartAnimation(END, true, false);
            MFunc::ActiveEvent_Remove(this);
            break;
        case PLAY:
            ShowMarker(false);
            MFunc::ActiveEvent_Remove(this);
            // The state moves on to DISABLE by itself when the closing animation calls back. An
            // event without m_UIButtonAnimation gets no such call and stays in PLAY.
            StartAnimation(END, true, true, {this, [this] { SetEnable(DISABLE); }});
            break;
        case DESTROY:
            if (Marker()) m_MiniMapIcon->Destroy();
            // A used-up event loses its marker and then needs everything that DISABLE switches off
            // as well.
            [[fallthrough]];
        case DISABLE:
            ShowMarker(false);
            if (m_UIButtonAnimation) m_UIButtonAnimation->SetDisable();
            MFunc::ActiveEvent_Remove(this);
            SetColliderEnable(false);
            break;
        default:
            break;
    }
    m_State = state;
}

void MapEventBase::SetActive(bool flag) {
    GetObject().SetActive(flag);
    if (flag) return;
    // The marker, the button and the entry in the active list are withdrawn separately from the
    // object. The state is left as it was.
    ShowMarker(false);
    if (m_UIButtonAnimation) m_UIButtonAnimation->SetDisable();
    MFunc::ActiveEvent_Remove(this);
}

void MapEventBase::SetPresent(bool present) {
    SetActive(present);
    if (present) SetEnable(eMapEventState::NON_ACTIVE);
}

void MapEventBase::StartAnimation(eUIAnimationPlayType play_type, bool play, bool restart, Callback<> callback) {
    if (m_UIButtonAnimation) m_UIButtonAnimation->StartAnimation(play_type, play, restart, std::move(callback));
}

void MapEventBase::SkipAnimation(eUIAnimationPlayType play_type) {
    if (m_UIButtonAnimation) m_UIButtonAnimation->SkipAnimation(play_type);
}

void MapEventBase::SetColliderEnable(bool flag) {
    if (m_Collider) m_Collider->SetEnabled(flag);
}

// The new box covers both the old one and the square around the place. A 4 by 4 box centred on (0,
// 0), with the place at (1, 0) and a distance of 3, reaches from (-2, -3) to (4, 3): its size
// becomes 6 by 6 and its centre moves by (1, 0). A place outside the old box changes nothing.
void MapEventBase::ReachAround(glm::vec3 place, float distance) {
    if (!m_Collider || m_Collider->size == glm::vec2(0)) return;
    Object& area = m_Collider->GetObject();
    const glm::vec2 centre = Flat(area.WorldPosition()), half = m_Collider->size / 2.0f, middle = Flat(place);
    if (glm::any(glm::greaterThan(glm::abs(middle - centre), half))) return;
    const glm::vec2 low = glm::min(centre - half, middle - distance), high = glm::max(centre + half, middle + distance);
    const glm::vec2 shift = (low + high) / 2.0f - centre;
    m_Collider->size = high - low;
    // The flat y is the world's z. A world shift is added to a local position here, so the parents
    // must have no rotation or scale.
    area.place.position += glm::vec3(shift.x, 0, shift.y);
}

qLib_MiniMapItem* MapEventBase::Marker() const {
    return m_MiniMapIcon && m_MiniMapIcon->GetObject().IsActive() ? m_MiniMapIcon.Get() : nullptr;
}

void MapEventBase::ShowMarker(bool flag) {
    if (Marker()) m_MiniMapIcon->SetActive(flag);
}

void MapEventBase::SetIconView() {
    if (Marker()) m_MiniMapIcon->SetIconView();
}
