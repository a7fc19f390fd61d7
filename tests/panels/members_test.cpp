#include <fmt/core.h>

#include "panel_test.h"
#include "panels/fill.h"
#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_equip_window.h"
#include "panels/members/ui_info_skill_slot_group.h"
#include "panels/members/ui_info_status_window.h"
#include "panels/members/ui_status_window.h"
#include "panels/ui_attack_button_icon.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/ExpTableLabel.h"

namespace {

using Rules::Row;
using enum eUIAnimationPlayType;

class CardTest : public PanelTest {
protected:
    float Share(const std::string& gauge) const {
        return Find("Panels/" + gauge + "/Mask")->Size().x / Find("Panels/" + gauge)->Size().x;
    }
    // The strip's texts, the tint, whether a tap is taken, the face, and the meal of the day.
    std::string State() const {
        std::string state;
        for (const char* part : {"Bar/Text", "Price/Value", "Use/Now", "Use/Max", "Exp/Value"})
            if (const auto text = Read(std::string("Strip/") + part); !text.empty()) state += text + ", ";
        state += Part<Image>("Window")->color.r == 1 ? "bright" : "dim";
        if (Part<Button>("Clip")->IsInteractable()) state += ", tappable";
        if (SpriteOf("Face").ends_with("_02")) state += ", smiling";
        if (Part<Image>("Meal")->color.a == 1) state += ", fed";
        return state;
    }

    CharacterInfo& member = Member(1);
    CharacterSaveParam& param = member.saveParam;
    UICharaCaed_vertical& card = Make<UICharaCaed_vertical>();
};

TEST_F(CardTest, ShowsExperienceAndLowPoints) {
    param.lv = 12;
    param.exp = 340;
    param.sName = "<size=9>";
    Edit(ExpTableLabel::LV_13).NextPoint = 1000;
    const int quarter = MCharaParam::GetParam(member, CharaParamType::HpMax) / 4;
    param.hpNow = quarter;
    param.mpNow = MCharaParam::GetParam(member, CharaParamType::MpMax) / 4 + 1;
    card.SetParamMenuTop(member, Reporter(), 3);
    EXPECT_EQ(Read("Next/Value"), "660");
    EXPECT_NEAR(Share("Next/Gauge"), 0.34, 0.001);
    EXPECT_EQ(Read("Hp/Now"), fmt::format("{} red", quarter));
    EXPECT_EQ(Read("Mp/Now"), std::to_string(param.mpNow));
    EXPECT_FALSE(Part<Label>("Name")->tags);
    for (const int gender : {0, 1}) {
        param.gen = gender;
        card.SetParamMenuTop(member, Reporter(), 3);
        EXPECT_EQ(SpriteOf("Face"), Rules::Row(param.mainJob).Win01_Image[gender]);
    }
    Tap("Panels/Face");
    Tap("Panels/Info");
    EXPECT_EQ(reported, (std::vector{3, 3}));

    param.hpNow = quarter + 1;
    card.SetParamMenuTop(member, {}, 3);
    EXPECT_EQ(Read("Hp/Now"), std::to_string(quarter + 1));

    param.lv = 99;
    card.SetParamMenuTop(member, {}, 3);
    EXPECT_EQ(Read("Next/Value"), "0");
    EXPECT_EQ(Share("Next/Gauge"), 1);
}

TEST_F(CardTest, EachScreenHasItsForm) {
    const auto cook = [&] { card.SetParamCook(member, {}, 0); };
    const auto heal = [&](int price) { card.SetParamHeal(member, {}, 0, price); };
    const auto use = [&](bool usable, ItemLabel item) { card.SetParamCharaSelect(member, usable, item, {}, 0); };
    struct Case {
        std::function<void()> fill;
        const char* state;
    };
    Game().mony = 100;
    param.boostItemNum = {29, 30, 0, 0, 0, 0, 0, 0, 0, 99};
    param.hpNow = MCharaParam::GetParam(member, CharaParamType::HpMax);
    param.mpNow = MCharaParam::GetParam(member, CharaParamType::MpMax);
    const CharacterSaveParam healthy = param;
    for (const Case& c : {
             Case{cook, "Hungry blue, bright, tappable"},
             Case{[&] { param.eatPar = 1, cook(); }, "Full red, dim, smiling, fed"},
             Case{[&] { param.hpNow = 0, cook(); }, "Fallen gray, dim"},
             Case{[&] { param.lv = 99, cook(); }, "Hungry blue, dim"},
             Case{[&] { heal(0); }, "-, dim, smiling"},
             Case{[&] { param.mpNow = 0, heal(101); }, "101 red, dim"},
             Case{[&] { param.hpNow = 0, heal(100); }, "100, bright, tappable"},
             Case{[&] { use(false, ItemLabel::ITEM_TOME_MP); }, "30 red, 30, dim"},
             Case{[&] { use(true, ItemLabel::ITEM_TOME_LUK); }, "99, 100, bright, tappable"},
             Case{[&] { use(true, ItemLabel::ITEM_ANTIDOTE); }, "bright, tappable"},
             Case{[&] { card.SetParamBattleResult(member, 70); }, "70, bright, tappable"},
             Case{[&] { param.lv = 99, card.SetParamBattleResult(member, -1); }, "70, dim, tappable"},
             Case{[&] { param.lv = 99, card.SetParamBattleResult(member, 70); }, "0, dim, tappable"},
             Case{[&] { card.SetParamCharaCreate(Member(0), {}, 0); }, "dim"},
         }) {
        param = healthy;
        c.fill();
        EXPECT_EQ(State(), c.state);
    }

    param.mainJob = JobLabel::NONE;
    card.SetParamCharaCreate(member, Reporter(), 1);
    EXPECT_EQ(Part<AlphaGroup>("Main")->alpha, 0);
    TapText(Word(Text::TEXT_REGISTER));
    EXPECT_EQ(reported, std::vector{1});
}

TEST_F(PanelTest, TheWideCardRenamesOnlyWithACallback) {
    auto& card = Make<UICharaCaed_horizontal>();
    card.Initialize(Member(0), {canvas, [&] { reported.push_back(0); }});
    Tap("Panels/Rename/Icon");
    EXPECT_EQ(reported.size(), 1u);
    card.Initialize(Member(0), {});
    EXPECT_FALSE(Has("Rename/Icon") || Part<Button>("Rename")->IsInteractable());
}

TEST_F(PanelTest, TheStatusWindowPagesItsEffects) {
    world.templates.LoadText(R"(<template name="ThreeSlots"><use template="UIStatusWindow">
        <UIStatusWindow stateIcon="#State{0..2}"/></use></template>)",
                             "test.xml");
    auto& window = *world.Instantiate("ThreeSlots", canvas)->GetComponentInChildren<UIStatusWindow>();
    const auto turns = [&] { return Read("State0/Turns") + Read("State1/Turns") + Read("State2/Turns"); };

    window.SetChara(&Member(0));
    window.SetStatePage(5);
    EXPECT_EQ(turns(), "");

    for (int i = 7; i >= 1; --i) {
        Edit(static_cast<StateLabel>(i)).IconName = "icon_0099";
        Member(0).StateSet(static_cast<StateLabel>(i), 1, i);
    }
    window.SetChara(&Member(0));
    EXPECT_EQ(turns(), "123");
    window.SetStatePage(4);
    EXPECT_EQ(turns(), "456");
    window.SetStatePage(2);
    window.SetChara(&Member(0));
    EXPECT_EQ(turns(), "7") << "a redraw keeps the page";

    Member(0).StateClear(static_cast<StateLabel>(1));
    window.SetChara(&Member(0));
    EXPECT_EQ(turns(), "234") << "unless it is gone";
}

TEST_F(PanelTest, TheStatusWindowSpeaksAndFalls) {
    auto& window = Make<UIStatusWindow>();
    window.SetChara(&Member(0));
    EXPECT_EQ(SpriteOf("Dead"), "");
    window.SetBalloon(true, "攻撃", "Attack");
    window.SetBalloon(false);
    EXPECT_EQ(SpriteOf("Face"), GlobalDefine::PLAYER_WIN_01);
    window.SetBalloon(true, "", "");
    EXPECT_EQ(Read("Balloon/Text"), "Attack");
    EXPECT_EQ(SpriteOf("Face"), GlobalDefine::PLAYER_WIN_02);

    Member(0).saveParam.hpNow = 0;
    window.SetChara(&Member(0));
    EXPECT_NE(SpriteOf("Dead"), "");
    window.SetChara(nullptr);
    window.SetBalloon(false);
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(PanelTest, TheAttackButtonHoldsNineIcons) {
    auto& strip = Make<UIAttackButtonIcon>();
    strip.Initialize();
    EXPECT_FALSE(IsShown());
    for (int i = 1; i <= 9; ++i) strip.AddIcon(fmt::format("icon_002{}", i));
    AllowErrors("there is no entry 9 among 9");
    strip.AddIcon("icon_0090");
    EXPECT_TRUE(IsShown());
    EXPECT_EQ(SpriteOf("Icon8"), "icon_0029");
}

class PreviewTest : public PanelTest {
protected:
    PreviewTest() {
        for (const EquipLabel label : {knife, shield, greatsword}) {
            db::Equip& row = Edit(label);
            row.EquipDEF = {}, row.Resist = {}, row.EnchantMagicAbility = {}, row.EnchantMagicAbilityUnique = {};
        }
        Edit(knife).EquipDEF = {2, 2};
        Edit(shield).EquipDEF = {30, 30};
        Edit(greatsword).EquipDEF = {7, 7};
        member.saveParam.passiveSkill = {};
        worn[0] = {knife};
        worn[1] = {shield};
    }

    static constexpr EquipLabel knife = EquipLabel::EQUIP_KNIFE_01, shield = EquipLabel::EQUIP_SHIELD_01,
                                greatsword = EquipLabel::EQUIP_TWOSWORD_01;
    CharacterInfo& member = Member(0);
    std::array<EquipInfo, 6>& worn = member.saveParam.equip;
};

TEST_F(PreviewTest, TwoHandedWeaponsAndShieldsPushEachOtherOut) {
    auto& window = Make<UIInfoStatusWindow>();
    window.InitializeEquipChange(member, 0, {greatsword});
    EXPECT_EQ(Read("Row3/Change"), "-25 red");
    EXPECT_EQ(Read("Row3/Value"), std::to_string(MCharaParam::GetParam(member, CharaParamType::Def) - 25));
    EXPECT_TRUE(worn[0].label == knife && worn[1].label == shield);

    MItem::EquipItem(member, EquipParts::RHnd, {greatsword});
    window.InitializeEquipChange(member, 1, {shield});
    EXPECT_EQ(Read("Row3/Change"), "+23 blue");
    EXPECT_TRUE(worn[0].label == greatsword && worn[1].label == EquipLabel::NONE);

    Make<UIInfoEquipWindow>().Initialize(member);
    EXPECT_EQ(Read("Row1/Name"), Row(greatsword).EquipName.en + " gray");
}

TEST_F(PreviewTest, JobsAndPassiveSkills) {
    auto& window = Make<UIInfoStatusWindow>();
    member.saveParam.lv = 30;
    window.InitializeJobChange(member, member.saveParam.mainJob, JobLabel::NONE);
    EXPECT_EQ(Read("Row0/Change") + Read("Row4/Change"), "");
    window.InitializeJobChange(member, JobLabel::JOB_07_WIZARD, JobLabel::NONE);
    EXPECT_TRUE(Read("Row0/Change").ends_with("red") && Read("Row4/Change").ends_with("blue"));

    constexpr SkillLabel lucky = SkillLabel::SKILL_100_THIEF_LUKUP;
    MCharaParam::AddSkill(member, lucky, Row(lucky).SkillLvMax);
    window.InitializeSkillChange(member, 1, lucky);
    EXPECT_TRUE(Read("Row9/Change").starts_with("+"));
    EXPECT_EQ(member.saveParam.passiveSkill[1], SkillLabel::NONE);
}

TEST_F(PreviewTest, ResistancesAreGraded) {
    for (const auto& [value, grade] :
         {std::pair{-1, 1}, {49, 1}, {50, 2}, {99, 2}, {100, 3}, {101, 4}, {150, 4}, {151, 5}, {200, 5}, {201, 6}})
        EXPECT_EQ(Panel::ResistGrade(value) - Text::TEXT_RESIST01 + 1, grade) << value;

    worn[1] = {};
    Edit(knife).Resist[2] = 20 - MCharaParam::GetParam(member, CharaParamType::RegiWater);
    Edit(shield).Resist[2] = 10;
    Make<UIInfoResistWindow>().InitializeEquipChange(member, 1, {shield});
    EXPECT_EQ(Read("Row2/Value") + Read("Row2/Change"), Word(Text::TEXT_RESIST01) + "▲ blue");
    EXPECT_EQ(Read("Row3/Change"), "");
}

TEST_F(PanelTest, PassiveSlotsOpenWithTheLevel) {
    auto& group = Make<UIInfoSkillSlotGroup>();
    group.Initialize(true);
    group.StartAnimation(START);
    CharacterSaveParam& param = Member(0).saveParam;
    param.passiveSkill = {SkillLabel::NONE, SkillLabel::SKILL_100_THIEF_LUKUP};
    for (const auto& [slot, level] : {std::pair{2, 10}, {3, 30}, {4, 50}, {5, 70}})
        for (const bool open : {false, true}) {
            const std::string name = fmt::format("Slot{}", slot);
            param.lv = open ? level : level - 1;
            group.UpdateParam(Member(0), -1, Reporter(), {canvas, [&](int id) { reported.push_back(-id); }});
            EXPECT_EQ(Part<Button>(name + "/Window")->IsInteractable(), open) << param.lv;
            EXPECT_EQ(Read(name + "/Name"), open ? "----- gray" : fmt::format("Unlocks at Lv {} gray", level));
        }
    Tap("Panels/Slot5");
    Tap("Panels/Slot1/Release");
    EXPECT_EQ(reported, (std::vector{5, -1}));
    EXPECT_EQ(Part<AlphaGroup>("Slot0/Release")->alpha, 0) << "nothing to remove";

    group.UpdateParam(Member(0), -1, {}, {});
    EXPECT_EQ(Part<AlphaGroup>("Slot1/Release")->alpha, 0);
}

}  // namespace
