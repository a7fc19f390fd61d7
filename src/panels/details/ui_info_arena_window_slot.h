#pragma once

#include <string_view>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/EnemyLabel.h"
#include "tables/ItemLabel.h"
#include "tables/PartsLabel.h"
#include "tables/RuneLabel.h"
#include "tables/language_text.h"

// An opponent of an arena league, or something that the opponents drop. It is masked until the encyclopedia knows it;
// NONE hides the row.
class UIInfoArenaWindow_Slot final : public Component {
public:
    void Initialize(EnemyLabel label);
    void Initialize(ItemLabel label);
    void Initialize(PartsLabel label);
    void Initialize(RuneLabel label);

    void Fields(auto& f) {
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("numText", numText);
    }

private:
    void ShowName(bool known, const qLanguageText& name, std::string_view icon);
    void ShowDrop(auto label, const qLanguageText& name);

    Ref<Label> nameText;
    Ref<Image> iconImage;
    Ref<Label> numText;  // how many the party owns
};
