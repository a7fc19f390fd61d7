#pragma once

#include "engine/base/fields.h"

enum class EasingCurve { Sine, Quad, Cubic, Quint, Expo, Circ, Back, Elastic, Bounce, Linear };
enum class EasingDirection { In, Out, InOut };

ENUM_NAMES(EasingCurve, "Sine", "Quad", "Cubic", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce", "Linear")
ENUM_NAMES(EasingDirection, "In", "Out", "InOut")

// Time 0 to 1 as progress from 0 to 1; Back and Elastic swing beyond on the way.
float Ease(EasingCurve curve, EasingDirection direction, float time);
