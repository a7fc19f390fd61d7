#pragma once

#include <functional>
#include <vector>

#include "ui/animation/clips.h"

// Panels that appear and disappear together. Adding a widget hides it until the group is shown.
class PanelGroup {
public:
    // Anything that Clips accepts.
    void Add(const auto&... widgets) { (AddDelayed(widgets, 0), ...); }

    // The widgets appear one frame apart.
    void AddRow(const auto& widgets) {
        int delay = 0;
        for (const auto& widget : widgets) AddDelayed(widget, delay++);
    }

    // The six slots of a UIInfoSkillSlotGroup, one frame apart.
    void AddSlots(const auto& group) {
        for (int slot = 0; slot < 6; ++slot)
            m_Panels.push_back({slot, [group, slot](bool show) {
                                    using enum eUIAnimationPlayType;
                                    group->StartAnimation(slot, show ? START : END);
                                }});
    }

    // A helper with Show() and Hide(), such as a CatalogList. It must outlive the group.
    void AddHelper(auto& helper) {
        m_Panels.push_back({0, [&helper](bool show) { show ? helper.Show() : helper.Hide(); }});
    }

    void Show(const Component& host);  // the host runs the delays
    void Hide();                       // does nothing unless the group is shown

private:
    struct Panel {
        int delay;  // frames
        std::function<void(bool show)> play;
    };

    void AddDelayed(const auto& widget, int delay) {
        Clips::Prepare(widget);
        m_Panels.push_back({delay, [widget](bool show) { show ? Clips::Show(widget) : Clips::Hide(widget); }});
    }

    static Routine ShowInTurn(std::vector<Panel> panels);

    std::vector<Panel> m_Panels;
    RoutineHandle m_Showing;
    bool m_IsShown = false;
};
