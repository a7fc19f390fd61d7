#include "catalog/member_bar.h"

#include "core/audio/play_sound.h"
#include "rules/party.h"
#include "ui/lists/ui_list_category.h"

void MemberBar::Open(int position, std::function<void()> onChange) {
    m_Category = position;
    m_OnChange = std::move(onChange);
}

CharacterInfo& MemberBar::Member() const { return Rules::Member(m_Category); }

void MemberBar::Show() {
    uiListCategory->Initialize(Rules::partySize, 0, {this, &MemberBar::OnCategory});
    for (int position = 0; position < Rules::partySize; ++position)
        uiListCategory->SetDebugText(position, Rules::Member(position).saveParam.sName);
    uiListCategory->SetSelectEffect(m_Category, true);
    uiListCategory->uiAnimation.StartAnimation(eUIAnimationPlayType::START);
}

void MemberBar::Disable(int position) { uiListCategory->SetInterractable(position, false); }

void MemberBar::Hide() { uiListCategory->uiAnimation.StartAnimation(eUIAnimationPlayType::END); }

void MemberBar::Release() { uiListCategory->Destroy(); }

void MemberBar::OnCategory(int id) {
    if (id == m_Category) return;
    PlaySound(Sound::confirm);
    uiListCategory->SetSelectEffect(std::exchange(m_Category, id), false);
    uiListCategory->SetSelectEffect(id, true);
    m_OnChange();
}
