#pragma once

#include "engine/base/text/fields.h"
#include "engine/stage/animation/animator.h"

// A panel that an animation graph shows and hides, by its states "on" and "off".
class UIBase : public Component {
public:
    void Init() { Jump("off", false); }
    void StartAnimation(bool animation_skip);
    void End(bool animation_skip);
    bool GetActive() const { return m_Active || m_Routine.IsRunning(); }

    void OnAwake() override { Init(); }

    void Fields(auto& f) { f("animator", animator); }

private:
    void Jump(std::string_view state, bool active);
    Routine Play(std::string state, bool active);

    Ref<Animator> animator;
    bool m_Active = false;
    RoutineHandle m_Routine;
};
