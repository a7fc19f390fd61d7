#pragma once

#include "tables/GodLabel.h"
#include "tables/ItemLabel.h"
#include "ui/buttons/ui_button.h"
#include "ui/parts/ui_gauge.h"

struct CharacterInfo;

// The strip under a tall card. It shows one of four layouts, or nothing.
class UICharaCaed_vertical_AddWindow final : public Component {
public:
    void SetHide();
    void SetActiveString(SystemStringLabel label, const Color& text_color, const Color& window_color);
    void SetActiveString(const qLanguageText& text, const Color& text_color, const Color& window_color);
    void SetActiveHospital(SystemStringLabel label, int price, const Color& window_color);
    void SetActiveUse(SystemStringLabel label, int now, int max, const Color& window_color);
    void SetActiveExp(int exp, const Color& window_color);

    void OnAwake() override { SetHide(); }

    void Fields(auto& f) {
        f("windowImage", windowImage);
        f("barGroup", barGroup);
        f("hospitalGroup", hospitalGroup);
        f("useGroup", useGroup);
        f("expGroup", expGroup);
        f("barText", barText);
        f("hospitalLabel", hospitalLabel);
        f("hospitalText", hospitalText);
        f("useLabel", useLabel);
        f("useNowText", useNowText);
        f("useMaxText", useMaxText);
        f("expText", expText);
    }

private:
    void Show(Object& group, const Color& window_color);

    Ref<Image> windowImage;
    Ref<Object> barGroup, hospitalGroup, useGroup, expGroup;
    Ref<Label> barText, hospitalLabel, hospitalText, useLabel, useNowText, useMaxText, expText;
};

// The tall card of a party member; screens on which a member is chosen show five. Each SetParam form serves one kind
// of screen and decides the tint, the strip and whether a tap reports `id`. The card keeps no reference to the member.
class UICharaCaed_vertical final : public Component {
public:
    using CallbackSelectID = GlobalDefine::CallbackSelectID;

    void SetParamMenuTop(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id);
    void SetParamBattleResult(const CharacterInfo& pCharaInfo, int exp);  // -1 leaves the strip as it is
    void SetParamCharaCreate(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id);
    void SetParamCharaSelect(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id);
    void SetParamCharaSelect(const CharacterInfo& pCharaInfo, bool use_check, CallbackSelectID callback, int id);
    // For a tome the strip shows how many the member has used.
    void SetParamCharaSelect(const CharacterInfo& pCharaInfo, bool use_check, ItemLabel item_label,
                             CallbackSelectID callback, int id);
    void SetParamCook(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id);
    void SetParamHeal(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id, int money);
    void SetParamFaith(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id, GodLabel god_label);

    void SetSelectImage(const CharacterInfo& pCharaInfo, bool flag);
    void PlayHealEffect();
    void SetEffectHide();
    void OnSelect() { m_Callback(m_CallbackID); }

    static void Handlers(auto& h) { h("OnSelect", &UICharaCaed_vertical::OnSelect); }
    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("lvupEffect", lvupEffect);
        f("mainCanvas", mainCanvas);
        f("noneCanvas", noneCanvas);
        f("windowImage", windowImage);
        f("charaImage", charaImage);
        f("selectImage", selectImage);
        f("stomachIcon", stomachIcon);
        f("nameText", nameText);
        f("lvText", lvText);
        f("expText", expText);
        f("nextExpLabel", nextExpLabel);
        f("hpNowText", hpNowText);
        f("hpMaxText", hpMaxText);
        f("mpNowText", mpNowText);
        f("mpMaxText", mpMaxText);
        f("mainJobLabel", mainJobLabel);
        f("mainJobText", mainJobText);
        f("subJobLabel", subJobLabel);
        f("subJobText", subJobText);
        f("noneText", noneText);
        f("expGauge", expGauge);
        f("hpGauge", hpGauge);
        f("mpGauge", mpGauge);
        f("infoButton", infoButton);
        f("selectButton", selectButton);
        f("addWindow", addWindow);
        f("healEffect", healEffect);
    }

    UIAnimationController uiAnimation;
    Ref<Object> lvupEffect;  // a screen plays it by switching it off and on

private:
    void SetFrame(bool bright, bool filled = true);
    void SetChoice(bool tappable, CallbackSelectID callback, int id);
    void _SetParamMenuTop(const CharacterInfo& pCharaInfo, int sprite_no);

    Ref<AlphaGroup> mainCanvas, noneCanvas;  // the card, and the placeholder of an empty slot
    Ref<Image> windowImage, charaImage, selectImage, stomachIcon;
    Ref<Label> nameText, lvText, expText, nextExpLabel, hpNowText, hpMaxText, mpNowText, mpMaxText;
    Ref<Label> mainJobLabel, mainJobText, subJobLabel, subJobText, noneText;
    Ref<UIGauge> expGauge, hpGauge, mpGauge;
    Ref<UIButton> infoButton;
    Ref<Button> selectButton;
    Ref<UICharaCaed_vertical_AddWindow> addWindow;
    Ref<Object> healEffect;

    CallbackSelectID m_Callback;
    int m_CallbackID = 0;
};

// The wide card at the top of a page about one member.
class UICharaCaed_horizontal final : public Component {
public:
    // Without a callback the member cannot be renamed.
    void Initialize(const CharacterInfo& pChara, GlobalDefine::CallbackDefault rename_callback);
    void OnRename() { m_Callback(); }

    static void Handlers(auto& h) { h("OnRename", &UICharaCaed_horizontal::OnRename); }
    void Fields(auto& f) {
        f("mainJobText", mainJobText);
        f("mainJobLabel", mainJobLabel);
        f("subJobText", subJobText);
        f("subJobLabel", subJobLabel);
        f("nextExpText", nextExpText);
        f("nextExpLabel", nextExpLabel);
        f("expGauge", expGauge);
        f("lvText", lvText);
        f("lvLabel", lvLabel);
        f("charaNameText", charaNameText);
        f("charaImage", charaImage);
        f("renameButton", renameButton);
        f("renameIcon", renameIcon);
    }

private:
    Ref<Label> mainJobText, mainJobLabel, subJobText, subJobLabel, nextExpText, nextExpLabel;
    Ref<UIGauge> expGauge;
    Ref<Label> lvText, lvLabel, charaNameText;
    Ref<Image> charaImage;
    Ref<Button> renameButton;
    Ref<Object> renameIcon;

    GlobalDefine::CallbackDefault m_Callback;
};
