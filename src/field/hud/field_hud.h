#pragma once

// The parts of the field's display that only show. They are created at start-up and live for the whole run.

#include <array>

#include "core/common/singleton_component.h"
#include "rules/party.h"
#include "ui/animation/ui_animation.h"
#include "ui/dialog/ui_func_window.h"

struct CharacterInfo;
class UIStatusWindow;

// The root of the display, the banner with a dungeon's name, and the notices of finds.
class FieldMapUISetController final : public SingletonComponent<FieldMapUISetController> {
public:
    void SetActive(bool flag);
    bool IsShown() const { return hideCanvas->alpha > 0; }

    void SetFieldNameActive(bool flag) { fieldNameAnimation->GetObject().SetActive(flag); }
    bool GetFieldNameActive() const { return fieldNameAnimation->GetObject().IsActive(); }
    Routine fieldNameView();  // shows the banner, hides it again, and saves

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("hideCanvas", hideCanvas);
        f("fieldNameAnimation", fieldNameAnimation);
        f("fieldNameText", fieldNameText);
        f("uiFuncWindowManager", uiFuncWindowManager);
    }

    Ref<UIFuncWindowManager> uiFuncWindowManager;

private:
    Routine Play(eUIAnimationPlayType clip);

    Ref<AlphaGroup> hideCanvas;
    Ref<UIAnimation> fieldNameAnimation;
    Ref<Label> fieldNameText;
};

// The small window with the name of the map.
class FieldPosNameManager final : public SingletonComponent<FieldPosNameManager> {
public:
    void SetName(const qLanguageText& languageText);
    void ShowCurrentPlace();
    void SetActive(bool flag) { windowRect->SetActive(flag); }

    void OnAwake() override { nameText->SetEnabled(false); }

    void Fields(auto& f) {
        f("windowRect", windowRect);
        f("nameText", nameText);
    }

private:
    Ref<Object> windowRect;
    Ref<Label> nameText;
};

// The party's HP and MP during a recovery.
class FieldStatusWindowManager final : public SingletonComponent<FieldStatusWindowManager> {
public:
    void SetActive(bool flag) { hideObject->SetActive(flag); }
    void SetChara(int no, CharacterInfo* pCharaInfo);  // null hides the panel
    void StartAnimation(eUIAnimationPlayType atype, bool play, bool restart);

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("uiAnimation", uiAnimation);
        f("statusController", statusController);
    }

private:
    Ref<Object> hideObject;
    UIAnimationController uiAnimation;
    std::array<Ref<UIStatusWindow>, Rules::partySize> statusController;
};
