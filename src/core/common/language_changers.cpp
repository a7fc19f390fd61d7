#include "core/common/language_changers.h"

namespace {

// True once after each switch. While no language is chosen nothing changes.
bool Follow(Language& shown) {
    const Language now = CurrentLanguage();
    if (now == shown || now == Language::NONE) return false;
    shown = now;
    return true;
}

}  // namespace

void LanguageObjectChanger::Update() {
    if (!Follow(m_Language)) return;
    if (object_jp) object_jp->SetActive(m_Language == Language::JP);
    if (object_en) object_en->SetActive(m_Language == Language::EN);
}

void LanguageSpriteChanger::Update() {
    if (!Follow(m_Language)) return;
    const SpritePtr& sprite = m_Language == Language::JP ? sprite_jp : sprite_en;
    auto* view = GetComponent<SpriteView>();
    if (view && sprite) view->SetSprite(sprite);
}
