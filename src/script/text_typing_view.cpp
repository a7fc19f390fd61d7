#include "script/text_typing_view.h"

#include <algorithm>
#include <limits>
#include <string_view>

#include "engine/base/objects/world.h"
#include "engine/base/text/text_values.h"

using enum eUIAnimationPlayType;

namespace {

constexpr int everything = std::numeric_limits<int>::max();

// In UTF-16 code units, as labels count what they show.
int Length(std::string_view text) {
    int length = 0;
    while (!text.empty()) length += TakeLetter(text) > 0xffff ? 2 : 1;
    return length;
}

}  // namespace

const std::string& TextTypingView::settingMessage() const {
    return CurrentLanguage() == Language::JP ? settingMessage_jp : settingMessage_en;
}

bool TextTypingView::IsLastIndex() const {
    return !view_enable || !textObject || m_ViewStringNum >= Length(settingMessage());
}

void TextTypingView::ViewNumReset() {
    m_ViewStringNum = 0;
    m_StringUpdateDelay = 0;
    TypingSkip = false;
    if (textObject) textObject->ShowFirst(0);
    if (tapObject->GetAnimationPlayType() == START) tapObject->StartAnimation(END);
}

void TextTypingView::OnEnable() {
    if (!view_enable) ViewNumReset();
}

void TextTypingView::Update() {
    if (!view_enable) return ViewNumReset();
    if (!textObject || m_ViewStringNum == everything || settingMessage().empty()) return;
    if (m_StringUpdateDelay > 0) m_StringUpdateDelay -= World::Current().clock.Delta();
    if (m_StringUpdateDelay > 0) return;

    m_StringUpdateDelay = one_time;
    ++m_ViewStringNum;
    if (!TypingSkip && m_ViewStringNum < Length(settingMessage())) return textObject->ShowFirst(m_ViewStringNum);
    m_ViewStringNum = everything;  // in the other language too
    textObject->ShowFirst(-1);
    tapObject->StartAnimation(START);
}
