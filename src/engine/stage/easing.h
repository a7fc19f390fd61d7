#pragma once

#include "engine/base/fields.h"

enum class EasingCurve { Sine, Quad, Cubic, Quint, Expo, Circ, Back, Elastic, Bounce, Linear };
ENUM_NAMES(EasingCurve, "Sine", "Quad", "Cubic", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce", "Linear")

enum class EasingDirection { In, Out, InOut };
ENUM_NAMES(EasingDirection, "In", "Out", "InOut")

// The standard equations: time from 0 to 1 gives a value that starts at 0 and ends at 1. Back and Elastic overshoot.
float Ease(EasingCurve curve, EasingDirection direction, float time);
