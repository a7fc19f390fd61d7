#pragma once

#include <filesystem>

#include "core/register.h"
#include "data/excel.h"
#include "engine/base/text_values.h"
#include "rig/stage_test.h"
#include "state/game_state.h"
#include "tables/FontParam.h"
#include "tables/SystemString.h"
#include "ui/register.h"

// A test with the game's own templates and a game in progress. Every text says its label's name, in English in
// brackets; every picture is there, 32 units large.
class UiTest : public StageTest {
protected:
    UiTest() {
        RegisterCoreComponents();
        RegisterUiComponents();
        SetSpriteSource([](std::string_view name) {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            sprite->size = {32, 32};
            return sprite;
        });
        for (const auto& file : std::filesystem::directory_iterator("content/ui")) world.templates.LoadFile(file);
        auto& texts = tables.SystemStringDataObject.ListArray;
        texts.resize(SystemStringLabel::Num);
        for (std::size_t i = 1; i < texts.size(); ++i) {
            const std::string name(NameOf(static_cast<SystemStringLabel>(i)));
            texts[i].text = {name, "[" + name + "]"};
        }
        tables.FontParamDataObject.ListArray.resize(FontParamLabel::Num);
    }
    ~UiTest() override { SetSpriteSource(nullptr); }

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
    GameState game;
    Canvas& canvas = AddCanvas();
};
