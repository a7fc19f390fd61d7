#pragma once

#include <string>
#include <string_view>

#include "engine/base/objects/object.h"
#include "engine/base/text/fields.h"
#include "engine/stage/canvas/image.h"

class MapFigure;

// Marks its object's place on the minimap with an icon. Some kinds of icon show only if the party's explorer is skilled
// enough.
class qLib_MiniMapItem final : public Component {
public:
    void Initialize();  // creates the icon, once; the minimap must exist
    bool isInitialized() const { return m_Initialized; }
    void Destroy();  // removes the icon for good

    void SetActive(bool flag);
    void SetIconView();                   // shows or hides the icon by the party's current skill
    void SetKind(std::string_view kind);  // the last word of an icon's name, such as "boss"
    const Image* Icon() const { return m_MiniMapItemChildImage; }

    void Start() override { StartRoutine(InitializeWhenReady()); }
    void LateUpdate() override;
    void OnDestroy() override { Destroy(); }

    void Fields(auto& f) {
        f("m_IconTemplate", m_IconTemplate);
        f("m_IconSprite", m_IconSprite);
        f("m_IconColor", m_IconColor);
        f("m_IconSize", m_IconSize);
        f("turnsWith", m_TurnsWith, Optional);
    }

private:
    Routine InitializeWhenReady();

    std::string m_IconTemplate;
    SpritePtr m_IconSprite;
    Color m_IconColor;
    glm::vec2 m_IconSize{28};
    Ref<MapFigure> m_TurnsWith;  // the icon points right, and is turned to this figure's facing

    Ref<Image> m_MiniMapItemChildImage;
    bool m_Initialized = false;
};
