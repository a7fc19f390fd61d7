#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/button.h"
#include "engine/walk/contacts.h"
#include "field/hud/minimap_item.h"
#include "ui/animation/ui_animation.h"

enum class eMapEventState {
    NONE,
    AWAKE,       // its area and its button are wired
    INIT,        // its row has been looked up
    NON_ACTIVE,  // shown, waiting for the player
    PLAYER_IN,
    PLAYER_OUT,
    PLAY,
    DISABLE,  // off for now
    DESTROY   // used up
};

// Passes on what the contact area of its object notices of the body with the tag "Player".
class MapEventTrigger final : public Component {
public:
    Subscribers<> playerTriggerEnter, playerTriggerExit, playerTriggerStay;

    void OnAwake() override;
};

// Anything the player can meet on a map. An event finds its table row by its object's name, and has an area, an action
// button and a marker on the minimap, any of which may be missing.
class MapEventBase : public Component {
public:
    // Decides whether the event is present. Runs when the map starts and after every battle, menu and script.
    Routine Initialize();
    virtual void OnButtonTap() {}

    eMapEventState GetState() const { return m_State; }
    void SetEnable(eMapEventState state);
    void SetState(eMapEventState state) { m_State = state; }  // without any effect
    void SetActive(bool flag);

    void StartAnimation(eUIAnimationPlayType play_type, bool play, bool restart, Callback<> callback = {});
    void SkipAnimation(eUIAnimationPlayType play_type);
    void SetColliderEnable(bool flag);
    void SetIconView();

    void OnAwake() override;
    void Start() override { StartRoutine(Prepare()); }

    void Fields(auto& f) {
        f("m_MiniMapIcon", m_MiniMapIcon, Optional);
        f("m_UIButtonAnimation", m_UIButtonAnimation, Optional);
        f("m_UIButton", m_UIButton, Optional);
        f("m_MapEventTrigger", m_MapEventTrigger, Optional);
    }

protected:
    virtual void LookUpRow() = 0;  // once, when the tables are loaded
    virtual void Refresh() = 0;    // the work of Initialize
    virtual void OnPlayerTriggerEnter() { SetEnable(eMapEventState::PLAYER_IN); }
    virtual void OnPlayerTriggerExit() { SetEnable(eMapEventState::PLAYER_OUT); }
    virtual void OnPlayerTriggerStay() {}

    const std::string& RowName() const { return GetObject().Name(); }
    // Returns the row, and logs if there is none.
    template <class Row>
    const Row* Expect(const Row* row, std::string_view className, std::string_view table) const {
        if (!row) ReportMissingRow(className, table);
        return row;
    }
    // Widens an area that is a box around that place, so that it reaches this far from it on every side.
    void ReachAround(glm::vec3 place, float distance);
    void SetPresent(bool present);  // active and waiting for the player, or switched off

    Ref<qLib_MiniMapItem> m_MiniMapIcon;

private:
    Routine Prepare();
    void ReportMissingRow(std::string_view className, std::string_view table) const;
    qLib_MiniMapItem* Marker() const;  // null unless it is switched on
    void ShowMarker(bool flag);

    Ref<UIAnimation> m_UIButtonAnimation;
    Ref<Button> m_UIButton;
    Ref<MapEventTrigger> m_MapEventTrigger;
    Ref<ContactArea> m_Collider;
    eMapEventState m_State = eMapEventState::NONE;
};
