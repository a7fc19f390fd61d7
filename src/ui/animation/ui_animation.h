#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/graphic.h"
#include "ui/animation/ui_animation_param.h"

// Shows and hides its object with three clips that move its rectangle from its position at the first request, scale it
// and fade its alpha group. While a show or hide clip plays, the panel takes no touches.
//
// Every widget that shows and hides itself offers the same operations under the same names. A screen prepares START
// without playing it when it is created, plays START when it opens and END when it closes, and waits until nothing
// animates.
class UIAnimation final : public Component {
public:
    using OnAnimationEnd = Callback<>;

    // Does nothing for the type requested last unless `restart` is set. Without `play` the panel only takes the clip's
    // first pose. The callback comes once, when the clip ends; never for one that goes on with IDLE or loops.
    void StartAnimation(eUIAnimationPlayType play_type, bool play = true, bool restart = false,
                        OnAnimationEnd callback = {});
    void SkipAnimation(eUIAnimationPlayType play_type);  // to the clip's last pose at once, without a callback
    bool isAnimation() const { return GetObject().IsActiveInHierarchy() && m_Func >= eFunc::START; }
    eUIAnimationPlayType GetAnimationPlayType() const { return m_PlayingType; }

    // Whether the coming frame moves a panel that is being shown or hidden.
    static bool IsAnyMoving();

    void SetDisable();                                              // hidden at once, untouchable
    void InitFunc();                                                // back to the rest pose
    void SetParentImage(Graphic* image) { m_ParentImage = image; }  // takes touches only while the panel does

    void Fields(auto& f) {
        f("startFunc", startFunc);
        f("idleFunc", idleFunc);
        f("endFunc", endFunc);
        f("setupParam", setupParam);
        f("debugStop", debugStop);
    }

    UIAnimationFuncParam startFunc, idleFunc, endFunc;
    UIAnimationSetupParam setupParam;
    bool debugStop = false;  // clips are only prepared

private:
    enum class eFunc { NONE, WAIT, START, ACTIVE, REVERSE };

    void Initialize();
    void LoadFuncParam(eUIAnimationPlayType play_type);
    void _StartWait();
    bool Step();
    void EndClip();
    void SetPose(float progress, bool onlyWhatMoves);
    void SetTouches(bool on);

    eFunc m_Func = eFunc::NONE;
    float m_Time = 0;  // of the running clip, 0 to 1
    bool m_Initialize = false;
    bool m_IsStepped = false;
    int m_Requests = 0;
    eUIAnimationPlayType m_PlayingType = eUIAnimationPlayType::NONE;
    OnAnimationEnd m_Callback;
    Ref<AlphaGroup> m_PanelGroup;
    Ref<Graphic> m_ParentImage;

    bool m_RestTouches = false;
    float m_InitAlpha = 1;
    glm::vec2 m_InitPosition{0};
    glm::vec3 m_InitScale{1};
};

// The handle that screens keep for a panel whose object may be inactive.
struct UIAnimationController {
    void SetActive(bool flag) const;
    bool GetActive() const;
    void StartAnimation(eUIAnimationPlayType play_type, bool play = true, bool restart = false,
                        UIAnimation::OnAnimationEnd callback = {}) const;
    void SkipAnimation(eUIAnimationPlayType play_type) const;
    bool isAnimation() const { return m_UIAnimation && m_UIAnimation->isAnimation(); }
    eUIAnimationPlayType GetAnimationPlayType() const;

    void Fields(auto& f) { f("m_UIAnimation", m_UIAnimation); }

    Ref<UIAnimation> m_UIAnimation;
};

// The marker that says: tap to go on.
class UITapWaitManager final : public Component {
public:
    void StartAnimation(eUIAnimationPlayType play_type, bool play = true, bool restart = false,
                        UIAnimation::OnAnimationEnd callback = {}) {
        m_UIAnimation->StartAnimation(play_type, play, restart, std::move(callback));
    }
    void SkipAnimation(eUIAnimationPlayType play_type) { m_UIAnimation->SkipAnimation(play_type); }
    bool isAnimation() const { return m_UIAnimation->isAnimation(); }
    eUIAnimationPlayType GetAnimationPlayType() const { return m_UIAnimation->GetAnimationPlayType(); }

    void Fields(auto& f) { f("m_UIAnimation", m_UIAnimation); }

private:
    Ref<UIAnimation> m_UIAnimation;
};
