#pragma once

#include <string>
#include <vector>

#include "core/common/singleton_component.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

// One answer: a box with its text.
class SelectMessageWindow_Controller final : public Component {
public:
    void SetText(std::string jp, std::string en);
    void SetTextColor(const Color& color) { messageText->color = color; }
    glm::vec2 GetTextSize() const { return {messageText->PreferredWidth(), messageText->PreferredHeight()}; }
    void SetWindowSize(float window_size_w);
    void OnButtonTap();

    // A box accepts taps only once its opening animation has ended, so a player who taps through the text does not
    // choose by mistake.
    void OnAwake() override { uiAnimation->SetParentImage(GetComponent<Graphic>()); }

    static void Handlers(auto& h) { h("OnButtonTap", &SelectMessageWindow_Controller::OnButtonTap); }
    void Fields(auto& f) {
        f("messageText", messageText);
        f("uiAnimation", uiAnimation);
    }

    Ref<Label> messageText;
    Ref<UIAnimation> uiAnimation;
    int selectNo = 0;
};

// Asks the player to choose: a box for each answer in a row, as wide as the longest needs.
class SelectWindowController final : public SingletonComponent<SelectWindowController> {
public:
    enum class eState { Init, Idle, Select, End };

    void StartAnimation(const std::vector<std::string>& message_list, int select);  // labels of messages
    void SetSelectPos(int select);
    void EndAnimation();  // without an answer
    void ListDestroy();
    int GetListMax() const { return static_cast<int>(m_MessageWindowList.size()); }
    int GetSelectPos() const { return m_SelectPos; }  // from 0

    void OnAwake() override;

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("baseRect", baseRect);
        f("selectMessageWindowObject", selectMessageWindowObject);
    }

    eState state = eState::Init;  // End: the answer is there

private:
    SelectMessageWindow_Controller& AddBox(const std::string& label);
    void Arrange(float boxWidth);

    Ref<Object> hideObject, baseRect;
    std::string selectMessageWindowObject;  // template of a box
    std::vector<Ref<SelectMessageWindow_Controller>> m_MessageWindowList;
    int m_SelectPos = 0;
};
