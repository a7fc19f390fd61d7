#pragma once

#include <array>
#include <vector>

#include "panels/details/action_rows.h"
#include "panels/details/ui_limit_icon.h"
#include "panels/info_panel.h"
#include "tables/SkillLabel.h"
#include "ui/buttons/ui_button.h"

struct CharacterInfo;

// The details of a skill at one level. Levels outside 1 to the skill's highest are clamped.
class UIInfoSkill final : public InfoPanel {
public:
    enum ButtonId { LevelDown, Train, LevelUp };

    // The plain view. The MP cost is the member's own, whatever `slv` is.
    void Initialize(SkillLabel label, const CharacterInfo& pChara, int slv);

    // The training view: `target_lv` compared with `now_lv`, which is 0 for a skill not learned yet. The buttons report
    // their ButtonId; without a callback they are hidden.
    void Initialize(SkillLabel label, const CharacterInfo& pChara, int now_lv, int target_lv,
                    UIButtonBase::CallbackSelectID callback);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        actionRows.Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
        f("powerLabel", powerLabel);
        f("powerText", powerText);
        f("powerUpDwText", powerUpDwText);
        f("mpLabel", mpLabel);
        f("mpText", mpText);
        f("mpUpDwText", mpUpDwText);
        f("skillLvLabel", skillLvLabel);
        f("skillLvNowText", skillLvNowText);
        f("skillLvMaxText", skillLvMaxText);
        f("limitLabel", limitLabel);
        f("limitIcon", limitIcon);
        f("buttonCanvas", buttonCanvas);
        f("uiButton", uiButton);
    }

private:
    int ShowLevel(SkillLabel label, int level);  // what both views share; returns the clamped level
    void ShowPower(int power, int before);
    void ShowMp(int cost, int before);
    void ShowButtonRow(bool flag);
    void SetUpButtons(SkillLabel label, int now, int target, const UIButtonBase::CallbackSelectID& callback);

    Ref<Label> nameText;
    Ref<Image> iconImage;
    ActionRows actionRows;
    Ref<Label> infoLabel, infoText;
    Ref<Label> powerLabel, powerText, powerUpDwText, mpLabel, mpText, mpUpDwText;
    Ref<Label> skillLvLabel, skillLvNowText, skillLvMaxText, limitLabel;
    std::vector<Ref<UILimitIcon>> limitIcon;
    Ref<AlphaGroup> buttonCanvas;
    std::array<Ref<UIButton>, 3> uiButton;  // by ButtonId
};
