#include "core/publisher/publisher_window.h"

#include <algorithm>

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "engine/base/objects/world.h"

namespace {

constexpr float textPadding = 20;

}  // namespace

void PublisherWindow::Open(std::string jp, std::string en, const std::vector<Choice>& choices, Callback<int> chosen) {
    Object* made = World::Current().Instantiate("PublisherWindow");
    auto* window = made ? made->GetComponent<PublisherWindow>() : nullptr;
    if (!window) return;
    window->m_Chosen = std::move(chosen);
    window->Fill(std::move(jp), std::move(en), choices);

    const int last = static_cast<int>(choices.size()) - 1;
    window->m_BackKeyBefore = GlobalParam::I()->escapeCallback;
    GameSystem::I()->SetEscapeCallback(Callback<>(window, [window, last] { window->Close(last); }));
}

void PublisherWindow::Fill(std::string jp, std::string en, const std::vector<Choice>& choices) {
    text->SetTexts(std::move(jp), std::move(en));
    text->GetObject().place.size.y = std::max(text->GetObject().place.size.y, text->PreferredHeight() + textPadding);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->GetObject().SetActive(i < choices.size());
        if (i >= choices.size()) continue;
        buttonTexts[i]->SetTexts(choices[i].jp, choices[i].en);
        buttons[i]->SetInteractable(choices[i].enabled);
        buttons[i]->onTap = {};
        buttons[i]->onTap.Add(Callback<>(this, [this, i] { Close(static_cast<int>(i)); }));
    }
}

void PublisherWindow::Close(int choice) {
    GameSystem::I()->SetEscapeCallback(m_BackKeyBefore);
    const auto chosen = m_Chosen;
    World::Current().Destroy(&GetObject());
    chosen(choice);
}
