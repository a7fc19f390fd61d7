#pragma once

#include "engine/base/objects/object.h"
#include "engine/stage/text/label.h"

// A small counter.
class BadgeObject final : public Component {
public:
    void SetActive(bool flag) { GetObject().SetActive(flag); }
    void SetText(int param);  // hides the badge below 1; showing it again is up to the caller

    void Fields(auto& f) { f("textObject", textObject); }

private:
    Ref<Label> textObject;
};
