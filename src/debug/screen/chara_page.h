#pragma once

#include <array>

#include "debug/screen/debug_manager.h"
#include "panels/members/ui_chara_card.h"
#include "rules/party.h"

// A member's card with four buttons that change the level.
class Debug_State_Chara_Param final : public Component {
public:
    using CallbackCharaLv = Callback<int, int>;  // the member's number, and the change

    void Initialize(const CharacterInfo& pChara, int id, CallbackCharaLv callback);
    void UpdateParam(const CharacterInfo& pChara) { cardWindows->SetParamCharaSelect(pChara, {}, m_ID); }
    void OnButton(int id);

    void Fields(auto& f) {
        f("cardWindows", cardWindows);
        f("buttonSet", buttonSet);
    }

private:
    Ref<UICharaCaed_vertical> cardWindows;
    std::array<Ref<UIButton>, 4> buttonSet;
    int m_ID = 0;
    CallbackCharaLv m_Callback;
};

class Debug_State_Chara final : public DebugPage {
public:
    void OnLvButton(int id, int change);

    void Fields(auto& f) {
        DebugPage::Fields(f);
        f("cardWindows", cardWindows);
    }

private:
    Routine Open() override;

    std::array<Ref<Debug_State_Chara_Param>, Rules::partySize> cardWindows;  // by place in the formation
};
