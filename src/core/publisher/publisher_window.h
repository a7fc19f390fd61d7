#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/stage/canvas/button.h"
#include "engine/stage/text/label.h"

// The small window of the local replacements for the publisher's libraries: a text and a column of buttons. A tap on a
// button or the back key closes it.
class PublisherWindow final : public Component {
public:
    struct Choice {
        std::string jp, en;
        bool enabled = true;
    };
    // The callback gets the chosen button's index; the back key counts as the last button.
    static void Open(std::string jp, std::string en, const std::vector<Choice>& choices, Callback<int> chosen);

    void Fields(auto& f) {
        f("text", text);
        f("buttons", buttons);
        f("buttonTexts", buttonTexts);
    }

private:
    void Fill(std::string jp, std::string en, const std::vector<Choice>& choices);
    void Close(int choice);

    Ref<Label> text;
    std::array<Ref<Button>, 6> buttons;
    std::array<Ref<Label>, 6> buttonTexts;
    Callback<int> m_Chosen;
    Callback<> m_BackKeyBefore;
};
