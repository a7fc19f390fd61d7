#pragma once

#include "core/common/singleton_component.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/text/label.h"
#include "ui/buttons/ui_button.h"

// The title screen: tap to start, then New Game, Continue, Load and Options.
class TitleManager final : public SingletonComponent<TitleManager> {
public:
    void OnTouchScreen();  // asks for consent where a new version of the terms exists
    void OnTapNewGame();
    void OnTapContinue();
    void OnTapLoad();
    void OnOption();
    void OnSupport();
    void OnReview();
    void OnFacebook();
    void OnEulaYes();
    void OnEulaNo();
    void OnEulaView();
    void OnCancel();  // the back key

    void OnAwake() override;
    void Start() override;

    void Fields(auto& f) {
        f("titleAnimator", titleAnimator);
        f("titleObject", titleObject);
        f("logoObject", logoObject);
        f("versionText", versionText);
        f("continueButton", continueButton);
        f("loadButton", loadButton);
        f("reviewButton", reviewButton);
        f("textTouchScreen", textTouchScreen);
        f("textContinue", textContinue);
        f("textNewGame", textNewGame);
        f("textLoadGame", textLoadGame);
        f("textOption", textOption);
        f("textCopy", textCopy);
        f("eulaYes", eulaYes);
        f("eulaNo", eulaNo);
        f("titleLogoSprite", titleLogoSprite);
    }
    static void Handlers(auto& h) {
        h("OnTouchScreen", &TitleManager::OnTouchScreen);
        h("OnTapNewGame", &TitleManager::OnTapNewGame);
        h("OnTapContinue", &TitleManager::OnTapContinue);
        h("OnTapLoad", &TitleManager::OnTapLoad);
        h("OnOption", &TitleManager::OnOption);
        h("OnSupport", &TitleManager::OnSupport);
        h("OnReview", &TitleManager::OnReview);
        h("OnFacebook", &TitleManager::OnFacebook);
        h("OnEulaView", &TitleManager::OnEulaView);
    }

private:
    static constexpr int TOUCH_SCREEN = AnimationId("TouchScreen");

    Routine Open();
    void Build();
    void BuildTexts();
    void EnableSaves();
    void ShowVersion();
    void ShowCommands();
    void ReturnFromMenu();
    Routine Darken();
    Routine NewGame();
    Routine Continue();

    Ref<Animator> titleAnimator;
    Ref<Object> titleObject, logoObject;
    Ref<Label> versionText;
    Ref<Button> continueButton, loadButton;  // only with saves
    Ref<Object> reviewButton;
    Ref<Label> textTouchScreen, textContinue, textNewGame, textLoadGame, textOption, textCopy;
    Ref<UIButton> eulaYes, eulaNo;
    Ref<SpriteChanger> titleLogoSprite;  // one picture a language

    bool m_Init = false;  // commands are taken
};

// Brings the news back. No scene uses it.
class TitleActive final : public Component {
public:
    void SetActive();
    static void Handlers(auto& h) { h("SetActive", &TitleActive::SetActive); }
};
