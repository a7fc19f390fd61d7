#pragma once

#include "state/character.h"
#include "tables/EnemyLabel.h"
#include "tables/RuneLabel.h"

namespace Plans {

// How strong the party is against one monster: how hard its members strike or cast, times how long they last.
class PartyStrength {
public:
    PartyStrength(EnemyLabel foe, int level);

    // By how much another rune on that place of a worn piece would raise the strength: 0.1 for a tenth.
    double Gain(int member, EquipParts slot, RuneLabel EquipInfo::* place, RuneLabel rune) const;

private:
    struct Values {
        double offence = 0, endurance = 0;
    };
    Values Of(const CharacterInfo& member) const;

    CharacterInfo m_Foe;
    std::array<Values, 5> m_Members;
    Values m_Sum;
};

}  // namespace Plans
