#pragma once

#include "engine/base/objects/component.h"
#include "tables/FontParamLabel.h"

// Marks that scenes may put on their texts. They do nothing.
class TextLabelSet final : public Component {};

class TextSetting final : public Component {
public:
    FontParamLabel debugFontLabel;

    void Fields(auto& f) { f("debugFontLabel", debugFontLabel); }
};
