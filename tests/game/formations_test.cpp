#include <algorithm>
#include <vector>

#include "game/party.h"
#include "rules/game.h"
#include "rules/runes_in_effect.h"
#include "tables/Formation.h"

namespace {

class Formations : public NewGame {
protected:
    std::vector<int> AbilitiesIn(FormationLabel formation, const CharacterInfo& member) {
        game.selectFormation = formation;
        const RunesInEffect runes(member);
        std::vector<int> values;
        Rules::ForEachLabel<EnchantMagicCategoryLabel>([&](EnchantMagicCategoryLabel kind) {
            values.push_back(runes.ValueA(kind));
            values.push_back(runes.ValueB(kind));
        });
        return values;
    }

    // A formation's ability does nothing for somebody whose god gives the same.
    bool HelpsFollowersOfEveryGod(FormationLabel formation, CharacterInfo member) {
        bool helpsAll = true;
        Rules::ForEachLabel<GodLabel>([&](GodLabel god) {
            member.saveParam.god = god;
            helpsAll &= AbilitiesIn(formation, member) != AbilitiesIn(FormationLabel::FORMATION_01, member);
        });
        return helpsAll;
    }
};

TEST_F(Formations, EachButThePlainOneHelpsSomebodyWhateverTheirGod) {
    game.eventFlag.fill(1);  // all blessings
    Rules::ForEachLabel<FormationLabel>([&](FormationLabel formation) {
        if (formation == FormationLabel::FORMATION_01) return;
        EXPECT_TRUE(std::ranges::any_of(game.playerInfo, [&](const CharacterInfo& member) {
            return HelpsFollowersOfEveryGod(formation, member);
        })) << Rules::Row(formation).FormationName.en;
    });
}

}  // namespace
