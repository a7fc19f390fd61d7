#include "menu/widgets/member_bar.h"

#include "core/audio/play_sound.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/party.h"
#include "ui/lists/ui_list_category.h"

void MemberBar::Open(bool followsStatus, std::function<void()> onChange) {
    m_Category = followsStatus ? std::max(Menu_Manager::I()->selectChara, 0) : 0;
    m_OnChange = std::move(onChange);
}

CharacterInfo& MemberBar::Member() const { return MenuRules::Member(m_Category); }

void MemberBar::Show() {
    uiListCategory->Initialize(MenuRules::partySize, 0, {this, &MemberBar::OnCategory});
    for (int position = 0; position < MenuRules::partySize; ++position)
        uiListCategory->SetDebugText(position, MenuRules::Member(position).saveParam.sName);
    uiListCategory->SetSelectEffect(m_Category, true);
    uiListCategory->uiAnimation.StartAnimation(eUIAnimationPlayType::START);
}

void MemberBar::Hide() { uiListCategory->uiAnimation.StartAnimation(eUIAnimationPlayType::END); }

void MemberBar::Release() { uiListCategory->Destroy(); }

void MemberBar::OnCategory(int id) {
    if (id == m_Category) return;
    PlaySound(Sound::confirm);
    uiListCategory->SetSelectEffect(std::exchange(m_Category, id), false);
    uiListCategory->SetSelectEffect(id, true);
    m_OnChange();
}
