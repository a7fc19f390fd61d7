#pragma once

#include "engine/base/text/fields.h"

enum class EasingCurve { Sine, Quad, Cubic, Quint, Expo, Circ, Back, Elastic, Bounce, Linear };
enum class EasingDirection { In, Out, InOut };

ENUM_NAMES(EasingCurve, "Sine", "Quad", "Cubic", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce", "Linear")
ENUM_NAMES(EasingDirection, "In", "Out", "InOut")

// Maps time 0 to 1 to progress 0 to 1; Back and Elastic overshoot on the way.
float Ease(EasingCurve curve, EasingDirection direction, float time);
