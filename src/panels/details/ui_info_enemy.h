#pragma once

#include <array>
#include <string_view>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "tables/EnemyLabel.h"

class Animator;

// A monster's page of the encyclopedia, with its battle figure. What the party has not recorded yet is masked.
class UIInfoEnemy final : public InfoPanel {
public:
    // NONE hides the panel; with `book_flag`, so does a monster never met. `library_flag` reveals categories, memo and
    // resistances without a record. The figure is part of the panel's canvas, so `layer_name` has no effect.
    void Initialize(EnemyLabel label, bool title_enable, std::string_view layer_name, bool book_flag,
                    bool library_flag);
    void SetView(bool flag) override;  // hiding destroys the figure
    void OnAnimation();                // a tap on the figure makes it attack

    static void Handlers(auto& h) { h("OnAnimation", &UIInfoEnemy::OnAnimation); }
    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("titleGroup", titleGroup);
        f("noText", noText);
        f("nameText", nameText);
        f("popLabel", popLabel);
        f("popText", popText);
        f("dropLabel", dropLabel);
        f("stealLabel", stealLabel);
        f("stealText", stealText);
        f("iconImage", iconImage);
        f("popIcon", popIcon);
        f("stealIcon", stealIcon);
        f("dropText", dropText);
        f("dropIcon", dropIcon);
        f("typeLabel", typeLabel);
        f("memoLabel", memoLabel);
        f("memoText", memoText);
        f("resistLabel", resistLabel);
        f("typeText", typeText);
        f("typeIcon", typeIcon);
        f("resistText", resistText);
        f("resistIcon", resistIcon);
        f("createModelParent", createModelParent);
    }

private:
    void ShowHabitat(EnemyLabel label, bool known);
    void ShowLoot(EnemyLabel label);
    void ShowCategories(EnemyLabel label, bool known);
    void ShowMemoAndResistances(EnemyLabel label, bool known);
    void CreateCharaObject(EnemyLabel label);
    void DeleteCharaObject();

    Ref<AlphaGroup> titleGroup;
    Ref<Label> noText, nameText, popLabel, popText, dropLabel, stealLabel, stealText;
    Ref<Image> iconImage, popIcon, stealIcon;
    std::array<Ref<Label>, 3> dropText;
    std::array<Ref<Image>, 3> dropIcon;
    Ref<Label> typeLabel, memoLabel, memoText, resistLabel;
    std::array<Ref<Label>, 2> typeText;
    std::array<Ref<Image>, 2> typeIcon;
    std::array<Ref<Label>, 10> resistText;
    std::array<Ref<Image>, 10> resistIcon;
    Ref<Object> createModelParent;  // the figure is scaled and centred to fit its rectangle

    Ref<Object> m_CreateObject;
    Ref<Animator> m_Animator;  // of the figure
};
