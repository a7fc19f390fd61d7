#include "blacksmith/rules/closing_words.h"

#include <set>

#include "tables/Message5.h"
#include "workshop_rules_test.h"

namespace {

using enum EquipCategoryLabel;

constexpr EquipLabel sword = EquipLabel::EQUIP_ONESWORD_01, pot = EquipLabel::NOEQUIP_COOK_01;

class ClosingWordsTest : public WorkshopRulesTest {
protected:
    ClosingWordsTest() {
        Define(sword, EQUIP_CATEGORY_ONESWORD, 300).EquipName = {"剣", "Sword"};
        Define(pot, EQUIP_CATEGORY_COOK, 50).EquipName = {"鍋", "Pot"};
        for (int i = 1; i < Message5Label::Num; ++i) {
            auto& row = Row(static_cast<Message5Label>(i));
            row.MessageText = {std::string(NameOf(static_cast<Message5Label>(i))), "#ITEM#."};
        }
        for (CharacterInfo& member : game.playerInfo) member.saveParam.hpNow = 1;
    }

    void SetFlag(FlagLabel flag, int value) { game.eventFlag[flag] = value; }
    void Sell(EquipLabel label, int sold, int stock) {
        Shelve(0, label, stock);
        game.registerList[0].orderNum = sold;
    }
    // The number in MES_310_0010.
    static std::string SeriesOfToday() {
        const auto line = ClosingWords::OfToday();
        return line ? line->text.ja.substr(4, 3) : "";
    }
};

TEST_F(ClosingWordsTest, FitTheDayAndTheStory) {
    struct Case {
        const char* why;
        int step, sold, stock, hp;
        std::string series;
        bool bell;
    };
    for (const Case& test : {
             Case{"weapons sold", 5, 2, 3, 1, "311", true},
             Case{"nothing sold", 20, 0, 3, 1, "315", true},
             Case{"somebody fell, which comes first", 35, 2, 3, 0, "317", true},
             Case{"the day of the last evening stays open", 36, 2, 3, 1, "318", false},
             Case{"silence after the fire", 40, 2, 3, 1, "", false},
             Case{"until the finale", 62, 2, 3, 1, "", false},
             Case{"the apprentice shows his work", 65, 2, 3, 1, "320", true},
             Case{"and cares for the fallen", 65, 0, 3, 0, "322", true},
         }) {
        SetFlag(FlagLabel::Flag_002, test.step);
        Sell(sword, test.sold, test.stock);
        game.playerInfo[3].saveParam.hpNow = test.hp;
        EXPECT_EQ(SeriesOfToday(), test.series) << test.why;
        EXPECT_EQ(ClosingWords::RingsBell(), test.bell) << test.why;
    }
}

TEST_F(ClosingWordsTest, NoLineReturnsWithinAWeek) {
    SetFlag(FlagLabel::Flag_002, 20);
    std::set<std::string> lines;
    for (int day = 0; day < 7; ++day) {
        SetFlag(FlagLabel::DayCount, day);
        SetFlag(FlagLabel::Flag_242, day % 2 == 0 ? sword : 0);  // forged on some days only
        Sell(pot, 3, 3 + day % 3);
        lines.insert(ClosingWords::OfToday()->text.ja);
    }
    EXPECT_EQ(lines.size(), 7u);
}

TEST_F(ClosingWordsTest, NameTheDearestPieceForgedToday) {
    SetFlag(FlagLabel::Flag_002, 5);
    SetFlag(FlagLabel::Flag_242, 1);  // from the story's first lesson
    Sell(pot, 1, 2);
    ClosingWords::RememberForged(sword);
    ClosingWords::RememberForged(pot);
    EXPECT_EQ(ClosingWords::OfToday()->text.en, "Sword.");

    constexpr EquipLabel knife = EquipLabel::EQUIP_KNIFE_01;
    Define(knife, EQUIP_CATEGORY_KNIFE, 300).EquipName = {"短剣", "Knife"};
    ClosingWords::RememberForged(knife);
    EXPECT_EQ(ClosingWords::OfToday()->text.en, "Knife.") << "of two that cost the same, the one made last";
}

}  // namespace
