#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/base/objects/callback.h"
#include "engine/base/objects/listed.h"
#include "engine/walk/walk_mesh.h"

// An upright cylinder on its object's position, which areas detect.
class ContactBody final : public Listed<ContactBody> {
public:
    float radius = walkerRadius, height = walkerHeight;

    void OnEnable() override;
    void Fields(auto& f) {
        f("radius", radius);
        f("height", height);
    }

private:
    friend class ContactPass;
    int m_TimesEnabled = 0;
};

// A cylinder, or a box if it has a size, centred on its object's position. Listeners get the object of the body.
class ContactArea final : public Listed<ContactArea> {
public:
    float radius = 1;
    glm::vec2 size{0};  // along x and z
    float height = 4;
    // `onStay` follows `onEnter` in the same frame. `onLeave` also comes when the area or the body is switched off.
    Subscribers<Object&> onEnter, onStay, onLeave;

    // A solid area reports nothing. Once it is pass-through, a body that is already inside enters.
    bool solid = false;

    bool Overlaps(const ContactBody& body) const;

    void OnEnable() override;
    void Fields(auto& f) {
        f("radius", radius);
        f("size", size);
        f("height", height);
        f("solid", solid);
    }

private:
    friend class ContactPass;
    int m_TimesEnabled = 0;
};

// Compares which bodies are in which areas with the frame before, and reports every leave, then every enter, then every
// stay. What a listener changes is noticed in the next pass, except that an area that was switched off falls silent.
class ContactPass {
public:
    void Run();

private:
    struct Pair {
        Ref<ContactArea> area;
        Ref<ContactBody> body;
        // Switching either off and on between two passes makes a new pair.
        int areaEnabled, bodyEnabled;

        bool operator==(const Pair&) const = default;
        bool IsRunning() const { return area && body && area->IsRunning() && body->IsRunning(); }
    };

    std::vector<Pair> m_Pairs, m_Before;
};
