#include "battle/flow/hud/battle_command_buttons.h"

#include "battle/rules/common/damage.h"
#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "engine/base/at.h"
#include "panels/ui_attack_button_icon.h"
#include "rules/runes_in_effect.h"
#include "tables/ElementTypeLabel.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

void BattleMainCommandButtonController::Initialize(SystemStringLabel caption, Color color) {
    m_InitFontColor = color;
    canvasGroup->takesTouches = false;
    uiButtonObject->SetText(caption, color);
    uiButtonObject->SkipAnimation(END);
}

void BattleMainCommandButtonController::SetActive(bool flag) {
    canvasGroup->takesTouches = flag;
    uiButtonObject->StartAnimation(flag ? START : END);
}

void BattleMainCommandButtonManager::Initialize() {
    int id = 0;
    for (const Text caption : std::initializer_list<Text>{Text::BUTTON_ATTACK, Text::BUTTON_SKILL, Text::BUTTON_ITEM,
                                                          Text::BUTTON_GUARD, Text::BUTTON_ESCAPE, Text::NONE})
        Get(static_cast<eBattleMainCommandButton>(id++)).Initialize(caption, GlobalDefine::FCOLOR_WHITE());
    uiAttackButtonIcon->Initialize();
    OfferBack(false);
}

void BattleMainCommandButtonManager::OfferBack(bool flag) {
    Get(eBattleMainCommandButton::BACK).SetView(flag);
    SetButtonInterractable(eBattleMainCommandButton::BACK, flag);
}

void BattleMainCommandButtonManager::ShowAttackIcons(const CharacterInfo& member) {
    constexpr int fireIcon = 90, birdIcon = 21, kinds = 8;
    const auto add = [this](int icon) { uiAttackButtonIcon->AddIcon(fmt::format("icon_{:04}", icon)); };
    uiAttackButtonIcon->Initialize();

    const ElementTypeLabel element = BattleRules::ResolveElement(member, ElementTypeLabel::ELEMENT_WEAPON);
    if (element >= ElementTypeLabel::ELEMENT_FIRE && element <= ElementTypeLabel::ELEMENT_LIGHTNING)
        add(fireIcon + element - ElementTypeLabel::ELEMENT_FIRE);

    const RunesInEffect runes(member);
    for (int kind = 0; kind < kinds; ++kind)
        if (runes.ValueA(static_cast<EnchantMagicCategoryLabel>(EnchantMagicCategoryLabel::ENCHANT_SP_BIRD + kind)) > 0)
            add(birdIcon + kind);
}

void BattleSubCommandButtonManager::Initialize(Callback<> onAllAtk, Callback<> onAutoAtk, bool (*isRoundRunning)()) {
    using enum eBattleSubCommandButton;
    Get(ATTACK).Initialize(Text::BUTTON_ALL_ATK, GlobalDefine::FCOLOR_WHITE());
    Get(AUTO).Initialize(Text::BUTTON_AUTO, GlobalDefine::FCOLOR_WHITE());
    Get(AI).Initialize(Text::NONE, GlobalDefine::FCOLOR_DEFAULT());
    SetCallback(ATTACK, std::move(onAllAtk));
    SetCallback(AUTO, std::move(onAutoAtk));
    for (const auto toggle : {ATTACK, AUTO})
        Get(toggle).uiButtonObject->GetComponent<Button>()->ignoresGate = isRoundRunning;
    ShowTactics(GlobalParam::I()->battleAiType);
    OfferTactics(nullptr);
}

void BattleSubCommandButtonManager::ShowMode(eBattleSubCommandButton toggle, bool isOn) {
    using enum eBattleSubCommandButton;
    const Text caption = toggle == ATTACK ? Text::BUTTON_ALL_ATK : Text::BUTTON_AUTO;
    SetText(toggle, isOn ? Text(Text::BUTTON_RELEASE) : caption);
    SetSpriteNo(toggle, isOn ? 1 : 0);
    SetButtonInterractable(toggle == ATTACK ? AUTO : ATTACK, !isOn);
}

void BattleSubCommandButtonManager::ShowTactics(eAIType type) {
    static constexpr std::array<Text, 4> captions{Text::BUTTON_AI01, Text::BUTTON_AI03, Text::BUTTON_AI05,
                                                  Text::BUTTON_AI07};
    SetText(eBattleSubCommandButton::AI, At(captions, type));
}

void BattleSubCommandButtonManager::OfferTactics(Callback<> onTap) {
    SetButtonInterractable(eBattleSubCommandButton::AI, static_cast<bool>(onTap));
    SetCallback(eBattleSubCommandButton::AI, std::move(onTap));
}

void BattleDebugCommandButtonManager::Initialize() {
    GetObject().SetActive(SystemDefine::I().GetSystemDefineData("DEBUG_MODE"));
    if (!GetObject().IsActive()) return;
    SetUpSwitch(0, GlobalParam::I()->battlePMuteki, "P無敵");
    SetUpSwitch(1, GlobalParam::I()->battleEMuteki, "E無敵");
    StartAnimation(START);
}

void BattleDebugCommandButtonManager::SetUpSwitch(int id, bool& flag, std::string caption) {
    const auto show = [this, id, &flag, caption] {
        if (flag)
            SetText(id, Text::BUTTON_RELEASE);
        else
            Get(id).uiButtonObject->SetDebugText(caption);
        SetSpriteNo(id, flag ? 1 : 0);
    };
    Get(id).Initialize(Text::NONE, GlobalDefine::FCOLOR_WHITE());
    SetCallback(id, {this, [&flag, show] {
                         flag = !flag;
                         show();
                     }});
    show();
}
