#pragma once

#include "engine/base/text/language.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/input/pointer_events.h"
#include "engine/stage/install.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/text/font.h"
#include "rig/good_layout.h"
#include "rig/world_test.h"

// A test with screens: the program as it runs, without a window. What would be drawn is computed in every frame.
class StageTest : public WorldTest {
protected:
    StageTest() {
        InstallStage();
        EXPECT_TRUE(Font::Open(GAME_FONT));
        SetCurrentScreen({});
        SetCurrentLanguage(Language::JP);
        world.OnPhase(Phase::Draw, [this] {
            painter.Begin(CurrentScreen().pixels, CurrentScreen().bar);
            DrawCanvases(painter);
        });
    }

    Canvas& AddCanvas(std::string name = "Canvas", int order = 0) {
        auto& canvas = world.Create(std::move(name)).AddComponent<Canvas>();
        canvas.order = order;
        return canvas;
    }

    void Press(glm::vec2 at, int finger = 0) {
        controls.input.Press(finger, at);
        Frames(1);
    }
    void Move(glm::vec2 to, int finger = 0) {
        controls.input.Move(finger, to);
        Frames(1);
    }
    void Release(glm::vec2 at, int finger = 0) {
        controls.input.Release(finger, at);
        Frames(1);
    }
    void Tap(glm::vec2 at) {
        Press(at);
        Release(at);
    }
    // In the middle of the first active object of that name. It is an error when something else takes the touch there.
    void Tap(std::string_view name) {
        const Object* object = world.FindObject(name);
        if (!object) {
            ADD_FAILURE() << "nothing to tap is named " << name;
            return;
        }
        const glm::vec2 center = FromLocal(*object, Rect::Around(object->place.pivot, object->Size()).Center());
        const auto hits = HitList(center);
        const Object* front = hits.empty() ? nullptr : hits.front();
        EXPECT_TRUE(front && (front->IsInside(*object) || object->IsInside(*front)))
            << name << " is behind " << (front ? front->Name() : "nothing that takes touches");
        Tap(center);
    }

    void ExpectGoodLayout() {
        ExpectGoodLayoutInEveryWindow([this] { Frames(1); });
    }

    Controls controls{world};
    Painter painter;  // of the last frame
};
