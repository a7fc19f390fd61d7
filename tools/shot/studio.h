#pragma once

#include <optional>
#include <string>

#include "engine/base/text/text_values.h"
#include "engine/stage/render/color.h"
#include "loose_content.h"
#include "map_preview.h"
#include "pilot/photographer.h"
#include "pilot/pilot.h"

// Carries out the steps of a command line one after another. A step that fails ends the program.
class Studio final : public Pilot {
public:
    explicit Studio(Photographer& photographer) : m_Photographer(photographer) {}

    void Do(const std::string& step);

    void StartWholeGame();
    void Show(const std::string& templateName);
    void Draw(const std::string& file);
    void LoadLooseScene(const std::string& name);
    void ShowMap(const std::string& nameAndMode);
    MapPreview& ShownMap();
    glm::vec2 PointOf(const std::string& text);  // "100,-50" or the path of an object

    // The value of a step, as text_values.h reads it.
    template <class T>
    T Parse(const std::string& text) {
        T value{};
        if (!FromText(text, value)) Fail("cannot read \"" + text + "\"");
        return value;
    }
    [[noreturn]] void Fail(const std::string& why) override;

    Setup setup;
    Color background{0.2f, 0.25f, 0.3f};  // behind templates

private:
    // Without the game, frames would be as short as while it starts.
    double WaitForFrame(double seconds) override { return m_Content ? seconds : Pilot::WaitForFrame(seconds); }
    void LoadLooseContent();

    Photographer& m_Photographer;
    std::optional<LooseContent> m_Content;
    std::optional<MapPreview> m_Map;
    bool m_IsGameRunning = false;
    Ref<Object> m_Shown;
};

void PrintUsage();
