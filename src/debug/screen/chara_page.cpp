#include "debug/screen/chara_page.h"

#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "debug/rules/party.h"
#include "rules/m_chara_param.h"

namespace {

constexpr std::array levelChanges{+1, -1, +10, -10};  // by button

}  // namespace

void Debug_State_Chara_Param::Initialize(const CharacterInfo& pChara, int id, CallbackCharaLv callback) {
    m_ID = id;
    m_Callback = std::move(callback);
    cardWindows->uiAnimation.SkipAnimation(eUIAnimationPlayType::START);
    UpdateParam(pChara);
    for (int i = 0; i < std::ssize(buttonSet); ++i) {
        buttonSet[i]->SetDebugText(fmt::format("Lv{:+}", levelChanges[i]));
        buttonSet[i]->SetCallback({this, &Debug_State_Chara_Param::OnButton}, i);
    }
}

void Debug_State_Chara_Param::OnButton(int id) {
    if (id >= 0 && id < std::ssize(levelChanges)) m_Callback(m_ID, levelChanges[id]);
}

Routine Debug_State_Chara::Open() {
    for (int id = 0; id < std::ssize(cardWindows); ++id) {
        const CharacterInfo* member = MCharaParam::GetForceCharaInfo(id);
        cardWindows[id]->GetObject().SetActive(member != nullptr);
        if (member) cardWindows[id]->Initialize(*member, id, {this, &Debug_State_Chara::OnLvButton});
    }
    co_return;
}

void Debug_State_Chara::OnLvButton(int id, int change) {
    PlaySound(Sound::confirm);
    CharacterInfo& member = *MCharaParam::GetForceCharaInfo(id);
    DebugParty::ChangeLevel(member, change);
    cardWindows[id]->UpdateParam(member);
}
