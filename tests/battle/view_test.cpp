/*
 * Checks what the battle displays over time: pop-ups, HP bars, the shake of the screen, weapon
 * pictures and voices. The tests open a battle with Meet, call the view or the rules directly
 * instead of playing a round, and advance frames of a chosen length to compare positions, widths
 * and counts. Where seconds matter the time scale is set to 1, so that the length of a frame is
 * also the time that passes for the display.
 */
#include "battle/flow/view/battle_character_controller.h"
#include "battle/rules/battle_view.h"
#include "battle/rules/m_battle.h"
#include "battle_screen_test.h"
#include "tables/Equip.h"

namespace {

using BattleViews = BattleScreenTest;

TEST_F(BattleViews, PopUpsOfOneCombatantKeepTheirGapsAndTheirDistance) {
    Meet(1);
    world.clock.timeScale = 1;
    // Counted before the pop-ups and compared at the end: they have to come from the pool and not
    // create objects.
    const std::size_t objects = world.CountObjects();
    using enum DamageColorType;
    for (const auto& [color, gap] : {std::pair{HpDmg, 0.375f}, {HpDmg, 0.375f}, {HpHeal, 0.625f}})
        MBattle::DmgView(Enemy(0), 99, color, "red", gap);
    // No frame has run yet, so nothing is visible, but the manager must already report work.
    EXPECT_FALSE(Battle().battleDamagePoolManager->IsIdle()) << "queued ones count";

    std::vector<int> showing;
    for (int step = 0; step < 7; ++step) {
        Frames(1, 0.125);
        showing.push_back(MBattle::GetDmgViewCount(&Enemy(0)));
    }
    // A gap is the wait after its own pop-up. The first appears at once, the second 0.375 / 0.125
    // = 3 frames later and the third after 3 more. The 0.625 of the third delays nobody here.
    EXPECT_EQ(showing, (std::vector{1, 1, 1, 2, 2, 2, 3}));
    Frames(3, 0.01);
    // The size is asserted, because colorOf indexes the three entries directly.
    const auto popUps = FindAll("Enemy0/BattlePopUp");
    ASSERT_EQ(popUps.size(), 3u);
    const auto colorOf = [&](int i) { return FindIn(*popUps[i], "Body/Text")->GetComponent<Label>()->gradient; };
    EXPECT_TRUE(colorOf(0) == colorOf(1) && colorOf(1) != colorOf(2)) << "blows and healing differ";
    for (std::size_t i = 1; i < popUps.size(); ++i)
        EXPECT_GT(std::abs(popUps[i]->place.position.y - popUps[i - 1]->place.position.y), 44);
    EXPECT_EQ(world.CountObjects(), objects);
}

TEST_F(BattleViews, PopUpsWaitWhileThePoolIsEmpty) {
    Meet(1);
    world.clock.timeScale = 1;
    for (int i = 0; i < 60; ++i) MBattle::DmgView(Enemy(0), i, DamageColorType::HpDmg, "red", 0);
    // Only 0.06 seconds in total, too short for a pop-up to end and free its place. So 48 are
    // visible and 60 - 48 = 12 remain queued.
    Frames(60, 0.001);
    EXPECT_EQ(MBattle::GetDmgViewCount(), 48);
    EXPECT_EQ(Enemy(0).damageList.size(), 12u);
    EXPECT_TRUE(WaitUntil(Battle().PopUpsEnd().condition, "the pop-ups to end"));
}

TEST_F(BattleViews, AnHpBarGlidesThroughEveryValue) {
    Meet(1);
    BattleHpGaugeController& bar = *FigureOf(Enemy(0)).battleGridObject.point2D->hpGuageCon;
    bar.SetHp(150, 200, true);
    // A full bar is 72 wide and moves 1.2 at a time, the first step within SetHp itself. The goal
    // is 72 * 150 / 200 = 54, which is 15 steps away; after 13 frames it stands at 55.2.
    EXPECT_FLOAT_EQ(bar.Width(), 70.8f);
    Frames(13);
    EXPECT_GT(bar.Width(), 55);
    Frames(2);
    EXPECT_FLOAT_EQ(bar.Width(), 54);

    bar.SetHp(0, 1000, true);
    // Queued behind the 0 and not replacing it, so the bar must first run empty. Then 1 of 1000
    // would be 0.072 wide, but whoever has HP left keeps a visible width of 5.
    bar.SetHp(1, 1000, true);
    EXPECT_TRUE(WaitUntil([&] { return bar.Width() < 1; }, "an empty bar"));
    Frames(20);
    EXPECT_FLOAT_EQ(bar.Width(), 5);

    // The cell's next enemy gets a bar that still moves.
    bar.SetHp(500, 1000, true);
    bar.SetHp(0, 1000, true);
    // Switched off with two glides outstanding. What is left of them must not block the bar, which
    // later has to reach 72 / 2 = 36.
    bar.SetActive(false);
    bar.SetActive(true);
    bar.SetHp(1000, 1000, false);
    bar.SetHp(500, 1000, true);
    Frames(60);
    EXPECT_FLOAT_EQ(bar.Width(), 36);
}

TEST_F(BattleViews, AShakeDrawsTwoNumbersAFrameAndComesToRest) {
    Meet(1);
    // With equal numbers both axes are displaced alike, whichever is drawn first.
    Game().random = RandomTableManager(std::vector(100, 3));
    Battle().SetVibration(0.1f);
    Frames(2, 0.04);
    EXPECT_EQ(Battle().vibrationObject->place.position, glm::vec3(2, 2, 0));
    Frames(10, 0.04);
    EXPECT_EQ(Battle().vibrationObject->place.position, glm::vec3(0));
    // Eight numbers are four frames of two, although twelve frames have passed: a shake at rest
    // draws nothing. Otherwise it would shift the numbers that the rules get.
    EXPECT_EQ(Game().random.GetNowPos(), 8);
    // The row of an effect may ask for one of its own.
    Battle().CreateEffect(EffectLabel::EFFECT_BTTLE_034, eCharacterType::Player, eCharacterType::Enemy, 0, 0);
    Frames(3);
    EXPECT_EQ(Battle().vibrationObject->place.position, glm::vec3(0)) << "it begins when the stones land";
    Frames(7);
    EXPECT_NE(Battle().vibrationObject->place.position, glm::vec3(0));
}

TEST_F(BattleViews, EveryWeaponHasThePicturesOfItsMotion) {
    Meet(1);
    BattleCharacterController& figure = *FigureOf(Member(0)).battleCharacterController;
    Rules::ForEachLabel<EquipLabel>([&](EquipLabel label) {
        const db::Equip& row = Rules::Row(label);
        if (row.WeaponName.empty()) return;
        const bool isShield = row.EquipCategory == EquipCategoryLabel::EQUIP_CATEGORY_SHIELD;
        const auto motion =
            isShield ? eCharacterAnimationType::shield : MItem::GetEquipAnimationType(row.EquipCategory);
        figure.SetWeaponImage(motion, row.WeaponName);
        figure.AnimationStart(motion, true);
        int pictures = 0;
        for (const auto& slot : FindIn(figure.GetObject(), "Body")->Children()) {
            // An enabled slot without a sprite costs 100, so a single missing picture cannot be
            // made up for by the others and the sum drops below zero.
            const Image& image = *slot->GetComponent<Image>();
            if (image.IsEnabled()) pictures += image.sprite ? 1 : -100;
        }
        EXPECT_GT(pictures, 0) << row.WeaponName;
    });
}

TEST_F(BattleViews, MenAndWomenFallWithTheirOwnVoices) {
    Meet(1);
    for (const int gender : {0, 1}) {
        Member(0).saveParam.gen = gender;
        SoundLog().clear();
        Battle().view.PlayMotion(Member(0), eCharacterAnimationType::down, false);
        // The comparison gives 1 or 0, so each line checks both that the right voice is heard once
        // and that the wrong one stays silent.
        EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_077), gender == 0);
        EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_078), gender == 1);
    }
}

}  // namespace
