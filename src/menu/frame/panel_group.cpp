#include "menu/frame/panel_group.h"

#include <algorithm>

void PanelGroup::Show(const Component& host) {
    if (!std::exchange(m_IsShown, true)) m_Showing = host.StartRoutine(ShowInTurn(m_Panels));
}

void PanelGroup::Hide() {
    if (!std::exchange(m_IsShown, false)) return;
    m_Showing.Stop();
    for (const Panel& panel : m_Panels) panel.play(false);
}

Routine PanelGroup::ShowInTurn(std::vector<Panel> panels) {
    std::ranges::stable_sort(panels, {}, &Panel::delay);
    int frame = 0;
    for (const Panel& panel : panels) {
        for (; frame < panel.delay; ++frame) co_await NextFrame();
        panel.play(true);
    }
}
