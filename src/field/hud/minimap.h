#pragma once

#include "core/common/singleton_component.h"
#include "core/packages/sprite_changer.h"
#include "engine/base/text/fields.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/text/label.h"

// A map's pictures from above, north up, made by the map compiler. They are centred on this component's object.
class qLib_MiniMapScreenShot final : public Component {
public:
    enum class eRESOLUTION_TYPE { T_2048, T_1024, T_0512, T_0256 };

    static int GetResolution(eRESOLUTION_TYPE type);
    static Pixels ResizeTexture(const Pixels& source, int width, int height);  // bilinear

    void Fields(auto& f) {
        f("ScreenShopTexture1", ScreenShopTexture1);
        f("ScreenShopTexture2", ScreenShopTexture2);
        f("FullScreenTexture", FullScreenTexture);
        f("FullScreenTextureSize", FullScreenTextureSize);
        f("size", size);
    }

    SpritePtr ScreenShopTexture1, ScreenShopTexture2;  // as the map looks; flat, to be tinted
    glm::vec2 size{0};                                 // map units that those two cover
    SpritePtr FullScreenTexture;                       // the whole dungeon
    glm::vec2 FullScreenTextureSize{900};              // ten to a map unit
};

enum class DebugButtonType { Encount, Fps, Bloom, Reso, Screen, Quality };
ENUM_NAMES(DebugButtonType, "Encount", "Fps", "Bloom", "Reso", "Screen", "Quality")

// The caption of a button that only debug builds show.
class qLib_MiniMapDebugButton final : public Component {
public:
    void UpdateText();

    void Fields(auto& f) {
        f("setText", setText);
        f("buttonType", buttonType);
    }

private:
    Ref<Label> setText;
    DebugButtonType buttonType = DebugButtonType::Encount;
};

// The minimap: round in a corner, or large over the screen for the map or the whole dungeon. Its camera is only a
// position and a size, from which the picture and the markers are placed in the window. Lives for the whole run.
class qLib_MiniMap final : public SingletonComponent<qLib_MiniMap> {
public:
    enum class ZoomType { ZOOM_NORMAL, ZOOM_MAP, ZOOM_DUNGEON };
    enum class ViewType { D3Mode, D2Color };
    enum class ModeType { Fastest, Fantastic };  // Fastest: no eased zoom and no decoration

    void Initialize3(glm::vec2 area_pos, glm::vec2 dungeon_pos);  // the window's place in the two large forms
    void SetScreenShotPlane(const qLib_MiniMapScreenShot* pictures);
    void ResetScreenShotPlane() { m_Pictures = nullptr; }

    void ViewStart();
    void CanvasDisable();
    void SetScreenFlag(ZoomType zoom, ViewType view);
    void SetMiniMapTextureAndColor(ZoomType zoom, ViewType view);  // the tint comes from the options

    static float GetMiniMapAlpha(ZoomType zoom);
    float GetZoomParam(ZoomType zoom) const;
    float GetIconScale() const;
    bool isFullScreen() const;
    bool isDungeonScreen() const;

    struct Camera {
        glm::vec3 position{0};
        float size = 15;  // map units from the centre of the window to its edge
        bool on = false;
    };
    const Camera& GetCamera() const { return MMCamera; }
    bool IsCameraOn() const { return MMCamera.on; }
    glm::vec3 PlaneScale() const;  // of the picture, as a plane of 10 by 10 map units that is seen from below

    struct MarkerPlace {
        glm::vec2 position;
        bool inside;
    };
    MarkerPlace PlaceMarker(glm::vec3 point) const;

    void OnButtonZoom();
    void OnButtonPicture();
    void OnButtonPad();
    void OnButtonEncount();

    void OnAwake() override;
    void LateUpdate() override;

    void Fields(auto& f) {
        f("IconsParent", IconsParent);
        f("RootObject", RootObject);
        f("TopCanvasGroup", TopCanvasGroup);
        f("MaskImage", MaskImage);
        f("MiniMapBackGroundSprite", MiniMapBackGroundSprite);
        f("WorldMapBackGroundSprite", WorldMapBackGroundSprite);
        f("decorations", m_Decorations);
        f("UICameraImage", UICameraImage);
        f("padSign", m_PadSign);
        f("debugButton", m_DebugButton);
    }
    static void Handlers(auto& h) {
        h("OnButtonZoom", &qLib_MiniMap::OnButtonZoom);
        h("OnButtonPicture", &qLib_MiniMap::OnButtonPicture);
        h("OnButtonPad", &qLib_MiniMap::OnButtonPad);
        h("OnButtonEncount", &qLib_MiniMap::OnButtonEncount);
    }

    bool m_UpdateStart = false;  // the camera follows the target
    Ref<Object> m_Target;
    ModeType m_ModeType = ModeType::Fantastic;
    Ref<Object> IconsParent;

private:
    Routine FadeIn(Ref<AlphaGroup> group, float goal);
    void FadeWindowIn();
    void UpdatePadSign();
    bool ShowsDungeonPicture() const;
    void FollowTarget();
    glm::vec2 Project(glm::vec3 point) const;

    Ref<Object> RootObject;
    Ref<AlphaGroup> TopCanvasGroup;
    Ref<Mask> MaskImage;
    SpritePtr MiniMapBackGroundSprite, WorldMapBackGroundSprite;
    std::vector<Ref<Object>> m_Decorations;  // of the corner map
    Ref<Image> UICameraImage;
    Ref<SpriteChanger> m_PadSign;  // by PAD_MODE, the way of walking that the button switches to
    Ref<qLib_MiniMapDebugButton> m_DebugButton;

    Camera MMCamera;
    Ref<const qLib_MiniMapScreenShot> m_Pictures;
    Ref<AlphaGroup> m_RootCanvasGroup;
    Place m_CornerPlace;
    glm::vec2 m_InitAnchoredPosition_Area{0}, m_InitAnchoredPosition_Dungeon{0};
    ZoomType m_Zoom = ZoomType::ZOOM_NORMAL;  // as laid out
    RoutineHandle m_LayerFade, m_WindowFade;
};
