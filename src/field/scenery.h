#pragma once

#include <vector>

#include "engine/base/objects/object.h"
#include "engine/base/text/fields.h"

// Shows or hides scenery by the difficulty of the map and by the speed option.
class MapObjectSetActive final : public Component {
public:
    void Start() override { StartRoutine(Subscribe()); }

    void Fields(auto& f) {
        f("normalModeList", normalModeList, Optional);
        f("hardModeList", hardModeList, Optional);
        f("fastModeDisableList", fastModeDisableList, Optional);
    }

private:
    Routine Subscribe();
    void Apply();

    std::vector<Ref<Object>> normalModeList, hardModeList, fastModeDisableList;
};

// Keeps a decoration switched on only while the camera draws the billboard on this component's object.
class MapRenderController final : public Component {
public:
    void Update() override;

    void Fields(auto& f) { f("TopObject", TopObject, Optional); }

private:
    Ref<Object> TopObject;
};

// Keeps a canvas element, an event's action button, over a point of the map. It belongs on a canvas of its own below
// the event, and hides that canvas while the player cannot act.
class MapPin final : public Component {
public:
    void Start() override;

    void Fields(auto& f) {
        f("pin", m_Pin);
        f("height", m_Height);
    }

private:
    bool Follow();

    Ref<Object> m_Pin;
    float m_Height = 0;  // above the event, in map units
};
