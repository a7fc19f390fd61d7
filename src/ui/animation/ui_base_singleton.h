#pragma once

#include "core/common/singleton_component.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/alpha_group.h"
#include "state/constants.h"

// A singleton panel, shown and hidden by the states "on" and "off" of its animation. It takes touches only while it is
// not animating. It hides a child rather than its own object, which hosts its routines.
template <class T>
class UIBaseSingleton : public SingletonComponent<T> {
public:
    // At once, without a clip; the callback of a running clip is dropped.
    void SetActive(bool flag) {
        m_Clip.Stop();
        hideObject->SetActive(flag);
        m_Active = flag;
    }
    bool GetActive() const { return hideObject->IsActive(); }

    // With `check_active`, a panel that is shown already stays as it is, and the callback is dropped.
    void StartAnimation(bool check_active, GlobalDefine::CallbackDefault callback) {
        if (check_active && m_Active) return TakeTouches(true);
        SetActive(true);
        Play("on", std::move(callback));
    }
    // Nothing happens to a hidden panel, and the callback is dropped.
    void EndAnimation(GlobalDefine::CallbackDefault callback) {
        TakeTouches(false);
        if (!m_Active) return;
        m_Active = false;
        Play("off", std::move(callback));
    }

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("animatorObject", animatorObject);
    }

private:
    void TakeTouches(bool flag) {
        if (auto* group = hideObject->template GetComponent<AlphaGroup>()) group->takesTouches = flag;
    }

    void Play(const char* clip, GlobalDefine::CallbackDefault callback) {
        m_Clip.Stop();
        TakeTouches(false);
        animatorObject->Play(clip);
        animatorObject->SetFloat("Speed", 1);
        m_Clip = this->StartRoutine(WaitForEnd(std::move(callback)));
    }

    Routine WaitForEnd(GlobalDefine::CallbackDefault callback) {
        do co_await NextFrame();
        while (animatorObject->NormalizedTime() < 1);
        if (m_Active)
            TakeTouches(true);
        else
            SetActive(false);
        callback();
    }

    Ref<Object> hideObject;
    Ref<Animator> animatorObject;
    bool m_Active = false;
    RoutineHandle m_Clip;
};
