#pragma once

#include "core/game/global_define.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "tables/SystemStringLabel.h"
#include "tables/all_rows.h"

// Panels on a canvas of their own in front of the title, with a new party and the game's own tables, in English.
class PanelTest : public GameTest {
protected:
    using Text = SystemStringLabel;

    PanelTest() {
        Begin(PreparedGame::NewParty);
        canvas = &world.Create("Panels");
        canvas->AddComponent<Canvas>().order = 45;
    }

    // A copy of the template that has the class's name, in place of the previous one.
    template <class T>
    T& Make(std::string_view templateName = TypeName<T>()) {
        world.Destroy(panel);
        panel = world.Instantiate(templateName, canvas);
        return *panel->template GetComponent<T>();
    }

    static CharacterInfo& Member(int no) { return Game().playerInfo[no]; }
    static const std::string& Word(Text label) { return Rules::Row(label).text.Text(); }

    template <class T>
    T* Part(std::string_view path) const {
        const Object* object = Find("Panels/" + std::string(path));
        T* part = object ? object->GetComponent<T>() : nullptr;
        return part && part->IsEnabled() ? part : nullptr;
    }
    bool Has(std::string_view path) const { return Find("Panels/" + std::string(path)); }
    bool IsShown() const { return panel->GetComponent<AlphaGroup>()->alpha == 1; }

    // A label's text, followed by its colour where that has a meaning: "25 red". A hidden label reads as empty.
    std::string Read(std::string_view path) const {
        using namespace GlobalDefine;
        const Label* label = Part<Label>(path);
        if (!label || label->Text().empty()) return "";
        for (const auto& [color, name] :
             {std::pair{FCOLOR_RED(), " red"}, {FCOLOR_BLUE(), " blue"}, {FCOLOR_GRAY(), " gray"}})
            if (label->color == color) return label->Text() + name;
        return label->Text();
    }
    std::string SpriteOf(std::string_view path) const {
        const Image* image = Part<Image>(path);
        return image && image->sprite ? image->sprite->name : "";
    }

    Callback<int> Reporter() {
        return {canvas, [this](int id) { reported.push_back(id); }};
    }

    Object* canvas = nullptr;
    Ref<Object> panel;
    std::vector<int> reported;
};
