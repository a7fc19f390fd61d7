#pragma once

#include "core/common/singleton_component.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

// Celebrates the shop's new rank. Once its animation has played, a tap ends it.
class UIRankUpEffect final : public SingletonComponent<UIRankUpEffect> {
public:
    void StartView();
    void OnTouchScreen();
    bool GetEnable() const { return m_Enable; }
    void SetActive(bool flag) { hideObject->SetActive(flag); }

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("rankText", rankText);
        f("animator", animator);
        f("uiTapWait", uiTapWait);
    }

private:
    Routine Play();

    Ref<Object> hideObject;
    Ref<Label> rankText;
    Ref<Animator> animator;
    Ref<UITapWaitManager> uiTapWait;

    bool m_Enable = false, m_WaitTap = false;
};
