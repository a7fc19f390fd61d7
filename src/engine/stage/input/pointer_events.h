#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "engine/base/objects/object.h"

struct PointerEvent {
    int id = 0;
    glm::vec2 position{0};  // canvas units from the centre, y up
    glm::vec2 delta{0};     // since the last event; for the first of a drag, since the threshold
    glm::vec2 pressedAt{0};
    bool dragging = false;
};

// A component that receives canvas events: those on the front element under the touch, which is its own object or one
// below it. Releases and drag ends always arrive once their press did, regardless of the input gate.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual bool WantsPress() const { return true; }    // false: the press goes on to a target further up the tree
    virtual bool WantsDrag() const { return false; }    // takes over a press that has moved far enough
    virtual bool IgnoresGate() const { return false; }  // true: presses and taps arrive while the gate is closed too
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerTap(const PointerEvent&) {}  // released over the same target without a drag, the gate open
    virtual void OnHover(bool over) {}                 // the pointer, pressed or not, came over it or left it

    // Of those that want drags:
    virtual bool PrefersDrag(glm::vec2 way) const { return true; }  // of several, the nearest that does gets it
    virtual bool OnPressInside() { return false; }                  // on it or its children; true: consumes the press
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}  // the first one right after the beginning
    virtual void OnDragEnd(const PointerEvent&) {}

    virtual bool WantsWheel() const { return false; }
    virtual void OnWheel(float notches) {}
};

// A press that has moved further than this, in canvas units, becomes a drag where somebody wants one.
constexpr float dragThreshold = 12;

// Every element under a point that catches touches, front to back.
std::vector<Object*> HitList(glm::vec2 position);

// Sends the frame's touches to the canvas: the world's input phase, after Input::BeginFrame.
class PointerDispatcher {
public:
    void Step();

private:
    using Wish = bool (PointerTarget::*)() const;

    // The components of one object that receive the events of a press.
    struct Listeners {
        Ref<Object> object;
        std::vector<Ref<Component>> list;

        bool PassGate() const;

        static Listeners On(Object& object, Wish wish);
        static Listeners Nearest(Object* element, Wish wish);  // on it or above it
        bool Prefer(glm::vec2 way) const;

        template <class... Parameters, class... Args>
        void Tell(void (PointerTarget::*event)(Parameters...), const Args&... args) const {
            for (const auto& component : list)
                if (auto* target = dynamic_cast<PointerTarget*>(component.Get())) (target->*event)(args...);
        }
    };
    struct Held {
        Ref<Object> element;
        Listeners press, drag;
        PointerEvent event;
        bool over = true;
    };

    static Listeners ChooseDrag(Object* element, glm::vec2 way);
    void Begin(int id, glm::vec2 position);
    void Move(Held& held, glm::vec2 position);
    void End(Held held, glm::vec2 position, bool canceled);
    void StepMouse();

    std::vector<Held> m_Held;
    Listeners m_Hovered;  // by the mouse while nothing is pressed
    std::optional<glm::vec2> m_MouseAt;
};
