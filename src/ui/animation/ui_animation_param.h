#pragma once

#include <glm/vec2.hpp>

#include "engine/base/easing.h"

enum class eUIAnimationPlayType {
    START,  // shows the panel
    IDLE,   // a loop while it is shown
    END,    // hides it
    DEBUG,  // plays the setup values unchanged
    NONE    // nothing requested yet
};
ENUM_NAMES(eUIAnimationPlayType, "START", "IDLE", "END", "DEBUG", "NONE")

enum class eUIAnimationTmp {
    NONE,
    MOVE_LEFT_IN,
    MOVE_LEFT_OUT,
    MOVE_RIGHT_IN,
    MOVE_RIGHT_OUT,
    MOVE_UP_IN,
    MOVE_UP_OUT,
    MOVE_DOWN_IN,
    MOVE_DOWN_OUT,
    SCALE_IN,
    SCALE_OUT,
    SCALE_OUT_UP,
    ALPHA_IN,
    ALPHA_OUT,
    MOVE_DOWN,
    MOVE_UP,
    MOVE_LEFT_REV,
    MOVE_RIGHT_REV,
    BATTLE_TARGET,
    BALLOON_POP,
    CLOCK_MOVE_IN,
    CLOCK_MOVE_OUT,
    FIELD_POINT_IN,
    FIELD_POINT_OUT,
    FIELD_POINT_IDLE,
    JUMP_POINT_IN,
    JUMP_POINT_OUT,
    JUMP_POINT_IDLE,
    BATTLE_TEXT_EFFECT_IN,
    BATTLE_TEXT_EFFECT_OUT,
    FUNC_WINDOW_IN,
    COMBO_TEXT_IDLE
};
ENUM_NAMES(eUIAnimationTmp, "NONE", "MOVE_LEFT_IN", "MOVE_LEFT_OUT", "MOVE_RIGHT_IN", "MOVE_RIGHT_OUT", "MOVE_UP_IN",
           "MOVE_UP_OUT", "MOVE_DOWN_IN", "MOVE_DOWN_OUT", "SCALE_IN", "SCALE_OUT", "SCALE_OUT_UP", "ALPHA_IN",
           "ALPHA_OUT", "MOVE_DOWN", "MOVE_UP", "MOVE_LEFT_REV", "MOVE_RIGHT_REV", "BATTLE_TARGET", "BALLOON_POP",
           "CLOCK_MOVE_IN", "CLOCK_MOVE_OUT", "FIELD_POINT_IN", "FIELD_POINT_OUT", "FIELD_POINT_IDLE", "JUMP_POINT_IN",
           "JUMP_POINT_OUT", "JUMP_POINT_IDLE", "BATTLE_TEXT_EFFECT_IN", "BATTLE_TEXT_EFFECT_OUT", "FUNC_WINDOW_IN",
           "COMBO_TEXT_IDLE")

// A panel's choice for one of its clips: a template and factors on it.
struct UIAnimationFuncParam {
    eUIAnimationTmp tempType = eUIAnimationTmp::NONE;  // NONE: plays the setup values unchanged
    float timeParam = 1;
    float moveParam = 1;
    float scleParam = 1;

    void Fields(auto& f) {
        f("tempType", tempType);
        f("timeParam", timeParam);
        f("moveParam", moveParam);
        f("scleParam", scleParam);
    }
};

// The values that the next clip plays.
struct UIAnimationSetupParam {
    bool timescaleEnable = true;  // off: runs on real frame time
    bool loop = false;
    bool reverse = false;  // runs back once it has run forwards
    bool toIdle = false;   // goes on with the IDLE clip
    float funcTime = 0.2f;
    glm::vec2 moveStart{0}, moveEnd{0};  // from the rest position
    glm::vec2 scleStart{1}, scleEnd{1};
    float alphaStart = 1, alphaEnd = 1;
    EasingCurve easingCurve = EasingCurve::Back;
    EasingDirection easingDirection = EasingDirection::Out;

    void Fields(auto& f) {
        f("timescaleEnable", timescaleEnable);
        f("loop", loop);
        f("reverse", reverse);
        f("toIdle", toIdle);
        f("funcTime", funcTime);
        f("moveStart", moveStart);
        f("moveEnd", moveEnd);
        f("scleStart", scleStart);
        f("scleEnd", scleEnd);
        f("alphaStart", alphaStart);
        f("alphaEnd", alphaEnd);
        f("easingCurve", easingCurve);
        f("easingDirection", easingDirection);
    }
};

// The setup values of a template other than NONE.
UIAnimationSetupParam SetupOf(const UIAnimationFuncParam& clip);
