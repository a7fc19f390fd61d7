#pragma once

#include <array>

#include "battle/flow/view/battle_hp_gauge_controller.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/image.h"
#include "ui/animation/ui_animation.h"

// What a cell shows in front of the figures: the target marker, the HP bar and the pop-ups.
class BattleCursorPoint2D final : public Component {
public:
    void Initialize(Callback<int> callback, int id);
    void SetActive(bool flag);
    void SetCursor(bool flag, bool animation);  // the animated marker is the chosen target
    void SetFigureScale(float scale);           // so that the marker surrounds a large figure
    void SetStolenImage();
    void OnButton();

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("parentObject", parentObject);
        f("hpGuageCon", hpGuageCon);
        f("targetCursol", targetCursol);
        f("targetCursolNonActive", targetCursolNonActive);
        f("targetCursolAnimation", targetCursolAnimation);
        f("markerSize", markerSize);
        f("stolenImage", stolenImage);
    }
    static void Handlers(auto& h) { h("OnButton", &BattleCursorPoint2D::OnButton); }

    Ref<Object> parentObject;  // of the pop-ups
    Ref<BattleHpGaugeController> hpGuageCon;
    Ref<Object> targetCursol;

private:
    Ref<Image> targetCursolNonActive;
    Ref<UIAnimation> targetCursolAnimation;
    Ref<Object> markerSize;  // scales what is drawn, not what is tapped
    Ref<SpriteChanger> stolenImage;

    Callback<int> m_Callback;
    int m_CallbackID = 0;
};

// Red marks who acts or is being commanded, blue where the action is aimed.
enum class PanelColor { Blue, Red, White, Gray };

// What a cell has on the ground: the floor panel, and the place of its figure and effects.
class BattleCursorPoint3D final : public Component {
public:
    void SetActive(bool flag);
    void SetCursorPanel(PanelColor color);
    void SetOccupied(float share);  // 1: somebody is here; an empty cell is fainter and leaves the ground visible

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("ground", ground);
        f("parentObject", parentObject);
        f("cursorWhite", cursorWhite);
        f("cursorSprites", cursorSprites);
    }

    Ref<Object> parentObject;
    Ref<Image> cursorWhite;

private:
    Ref<Image> ground;
    std::array<SpritePtr, 4> cursorSprites;  // by PanelColor
};

// A cell of a battle grid.
struct BattleGridSet {
    Ref<BattleCursorPoint2D> point2D;
    Ref<BattleCursorPoint3D> point3D;
};
