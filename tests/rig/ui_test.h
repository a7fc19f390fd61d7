#pragma once

#include "core/game/global_param.h"
#include "core/install.h"
#include "rig/stage_test.h"
#include "rig/ui_content.h"

// A test with the game's own templates and a game in progress.
class UiTest : public StageTest {
protected:
    UiTest() { InstallCore(); }

    template <class T>
    T& Make(std::string_view templateName) {
        return *world.Instantiate(templateName, &canvas.GetObject())->GetComponent<T>();
    }
    // One with a canvas of its own.
    template <class T>
    T& MakeScreen(std::string_view templateName) {
        return *world.Instantiate(templateName)->GetComponent<T>();
    }

    ExcelDBController tables{[](std::string_view) { return std::nullopt; }, [this] { return world.clock.RealTime(); }};
    UiContent content{world, tables};
    GlobalParam& game = world.Create("Game").AddComponent<GlobalParam>();
    Canvas& canvas = AddCanvas();
};
