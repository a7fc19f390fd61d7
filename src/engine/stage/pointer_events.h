#pragma once

#include "engine/base/object.h"

#include <vector>

#include <glm/vec2.hpp>

struct PointerEvent {
    int id = 0;
    glm::vec2 position{0};  // canvas units from the centre, y up
    glm::vec2 delta{0};     // since the last event
    glm::vec2 pressedAt{0};
    bool dragging = false;
};

// A component that hears canvas events: those on the front element under the touch, its own object or one above it.
// Releases and drag ends always arrive once their press did, whatever the input gate says.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual bool WantsPress() const { return true; }  // false: the press goes on to a target further up the tree
    virtual bool WantsDrag() const { return false; }  // takes over a press that has moved far enough
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerTap(const PointerEvent&) {}  // released over the same target without a drag, the gate open
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnDragEnd(const PointerEvent&) {}
};

// Every element under a point that catches touches, front to back.
std::vector<Object*> HitList(glm::vec2 position);

// Sends the frame's touches to the canvas: the world's input phase, after Input::BeginFrame.
class PointerDispatcher {
public:
    void Step();

private:
    struct Held {
        int id;
        Ref<Object> element;
        Ref<Component> target;  // hears the press; a drag may hand it to a scroll view
        PointerEvent event;
        bool dragging = false;
    };
    void Begin(int id, glm::vec2 position);
    void Move(Held& held, glm::vec2 position);
    void End(Held& held, glm::vec2 position, bool canceled);

    std::vector<Held> m_Held;
};
