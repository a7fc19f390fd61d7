/*
 * Shows 1 to 99 as a number and more as "!".
 */
#include "ui/parts/badge_object.h"

void BadgeObject::SetText(int param) {
    if (param < 1)
        SetActive(false);
    else if (param > 99)
        textObject->SetText("!");
    else
        textObject->SetNumber(param);
}
