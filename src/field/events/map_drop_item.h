#pragma once

#include <string_view>

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/image.h"
#include "engine/walk/contacts.h"
#include "engine/walk/falling_body.h"
#include "state/inventory.h"

// A find that is thrown into the air, tumbles, flies to the player and is announced there. This is only an animation:
// the find is in the inventory before it is created.
class MapDropItem final : public Component {
public:
    struct Flight {
        float speed = 0.17f;  // units a frame
        float delay = 0.6f;   // seconds of tumbling before it
        float height = 0.5f;  // of its goal above the player's feet
    };

    static MapDropItem* Create(std::string_view templateName, Object& parent);

    // Draws six numbers from the saved table. Without a label it stays idle.
    void Initialize(const DropItemInfo& find) { Initialize(find, m_Flight); }
    void Initialize(const DropItemInfo& find, Flight flight);
    bool isDelay() const { return m_Flight.delay > 0; }

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("m_Rigidbody", m_Rigidbody);
        f("m_Collider", m_Collider);
        f("m_Image", m_Image);
    }

private:
    void Collect(Object& body);

    Ref<FallingBody> m_Rigidbody;
    Ref<ContactArea> m_Collider;
    Ref<Image> m_Image;

    DropItemInfo m_Find;
    Flight m_Flight;
    Ref<Object> m_Target;  // set once it flies
};
