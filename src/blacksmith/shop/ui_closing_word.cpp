#include "blacksmith/shop/ui_closing_word.h"

#include "ui/animation/clips.h"

void UIClosingWord::Show(const ClosingWords::Line& line) {
    GetObject().SetActive(true);
    m_Portrait.Show(line.portrait, line.face, *bustupParent);
    nameText->SetTexts(line.speaker.ja, line.speaker.en);
    wordText->SetTexts(line.text.ja, line.text.en);
    Clips::Show(uiAnimation);
}

void UIClosingWord::Hide() {
    if (GetObject().IsActive()) Clips::Hide(uiAnimation);
}
