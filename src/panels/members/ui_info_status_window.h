#pragma once

#include <array>

#include "engine/stage/text/label.h"
#include "state/character.h"
#include "tables/all_tables.h"

// The two panels of a member's values. A preview shows what the values would be after a change, and by how much they
// would differ. It applies the change to the member for the length of the call and then takes it back.

// A statistic: its name, its value and the signed difference.
class UIInfoStatusWindow_Param final : public Component {
public:
    void Initialize(SystemStringLabel label, int param1, int param2);

    void Fields(auto& f) {
        f("paramLabel", paramLabel);
        f("paramText1", paramText1);
        f("paramText2", paramText2);
    }

private:
    Ref<Label> paramLabel, paramText1, paramText2;
};

// The ten statistics, from maximum HP to luck.
class UIInfoStatusWindow final : public Component {
public:
    void Initialize(const CharacterInfo& pChara);
    // Compares what level and jobs alone give: equipment, passive skills and tomes are left out.
    void InitializeJobChange(const CharacterInfo& pChara, JobLabel main_job, JobLabel sub_job);
    void InitializeEquipChange(CharacterInfo& pChara, int slot, const EquipInfo& pChangeEquip);
    void InitializeSkillChange(CharacterInfo& pChara, int slot, SkillLabel change_skill);

    void Fields(auto& f) {
        f("statusLabel", statusLabel);
        f("param", param);
    }

private:
    void Show(const std::array<int, 10>& before, const std::array<int, 10>& after);

    Ref<Label> statusLabel;
    std::array<Ref<UIInfoStatusWindow_Param>, 10> param;
};

// A resistance: its name, its grade, and a mark for any change, even within the grade.
class UIInfoResistWindow_Param final : public Component {
public:
    void Initialize(SystemStringLabel label, int param1, int param2);

    void Fields(auto& f) {
        f("paramLabel", paramLabel);
        f("paramText", paramText);
        f("changeText", changeText);
    }

private:
    Ref<Label> paramLabel, paramText, changeText;
};

// The ten resistances.
class UIInfoResistWindow final : public Component {
public:
    void Initialize(const CharacterInfo& pChara);
    void InitializeEquipChange(CharacterInfo& pChara, int slot, const EquipInfo& pChangeEquip);
    void InitializeSkillChange(CharacterInfo& pChara, int slot, SkillLabel change_skill);

    void Fields(auto& f) {
        f("resistLabel", resistLabel);
        f("param", param);
    }

private:
    void Show(const std::array<int, 10>& before, const std::array<int, 10>& after);

    Ref<Label> resistLabel;
    std::array<Ref<UIInfoResistWindow_Param>, 10> param;
};
