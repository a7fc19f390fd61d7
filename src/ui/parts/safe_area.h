#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/base/text/fields.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"

// Keeps its panel within the part of the screen that cut-outs and round corners leave.
class UICanvasSetSafeArea final : public Component {
public:
    void OnAwake() override { SetSafeArea(); }
    void Update() override { SetSafeArea(); }
    void SetSafeArea();

private:
    glm::vec4 m_SafeArea{0};
};

// The margins beside the safe area: a canvas that shows only while there are any.
class UICanvasSetSafeUIBack : public Component {
public:
    void OnAwake() override { SetSafeArea(); }
    void Update() override { SetSafeArea(); }
    void SetSafeArea();

    void Fields(auto& f) { f("uiCanvas", uiCanvas); }

protected:
    virtual void FitImages(float margin) {}  // canvas units

    Ref<Canvas> uiCanvas;

private:
    glm::vec4 m_SafeArea{-1};
    glm::ivec2 m_ScreenSize{0};
};

// Pictures that fill the margins, the left and the right one.
class UICanvasSetSafeOuterImage final : public UICanvasSetSafeUIBack {
public:
    void Fields(auto& f) {
        UICanvasSetSafeUIBack::Fields(f);
        f("imageRect", imageRect);
    }

private:
    void FitImages(float margin) override;

    std::array<Ref<Image>, 2> imageRect;
};

// Scales a painting, and what has a fixed place on it, so that it covers windows of all shapes.
class CoversWindow final : public Component {
public:
    void OnAwake() override { Update(); }
    void Update() override;
};
