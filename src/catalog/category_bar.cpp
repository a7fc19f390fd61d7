#include "catalog/category_bar.h"

#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "ui/lists/ui_list_category.h"

using enum eUIAnimationPlayType;

void CategoryBar::Set(Catalog::Categories categories) {
    m_Categories = categories;
    m_Category = 0;
    if (m_IsShown) Draw();
}

const Catalog::Category& CategoryBar::Chosen() const {
    return m_Categories.empty() ? Catalog::everything : m_Categories[m_Category];
}

void CategoryBar::Show() {
    m_IsShown = true;
    Draw();
}

void CategoryBar::Hide() {
    if (std::exchange(m_IsShown, false) && view && !m_Categories.empty()) view->uiAnimation.StartAnimation(END);
}

bool CategoryBar::isAnimation() const { return view && view->uiAnimation.isAnimation(); }

void CategoryBar::Release() {
    m_IsShown = false;
    if (!view) return;
    view->uiAnimation.SkipAnimation(END);
    view->Destroy();
}

void CategoryBar::Draw() {
    if (!view) return;
    if (m_Categories.empty()) {
        if (view->uiAnimation.GetAnimationPlayType() == START) view->uiAnimation.StartAnimation(END);
        return;
    }
    const int count = static_cast<int>(m_Categories.size());
    view->Initialize(count, 0, {this, &CategoryBar::OnCategory});
    for (int id = 0; id < count; ++id) view->SetText(id, m_Categories[id].caption);
    view->SetSelectEffect(m_Category, true);
    view->uiAnimation.StartAnimation(START);
}

void CategoryBar::OnCategory(int id) {
    if (id == m_Category) return;
    PlaySound(Sound::confirm);
    view->SetSelectEffect(m_Category, false);
    view->SetSelectEffect(id, true);
    m_Category = id;
    onChange();
}
