#include "engine/base/text/json.h"
#include "gtest/gtest.h"
#include "rig/log_watch.h"
#include "state/game_state.h"

namespace {

TEST(Characters, ANewOneHasBareHandsAndNoStates) {
    CharacterInfo chara;
    EXPECT_EQ(chara.saveParam.equip[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(chara.saveParam.equip[1].label, EquipLabel::NONE);
    EXPECT_TRUE(chara.saveParam.aiUseSkill.back());

    chara.StateSet(StateLabel::POIZ, 30, 0);
    EXPECT_FALSE(chara.StateCheck(StateLabel::POIZ));
    EXPECT_EQ(chara.StateGetParam(StateLabel::POIZ), 0) << "no turns: not active";
    chara.StateSet(StateLabel::POIZ, 30, 2);
    EXPECT_EQ(chara.StateGetParam(StateLabel::POIZ), 30);
    EXPECT_EQ(chara.StateGetTurn(StateLabel::POIZ), 2);
    chara.StateClearAll();
    EXPECT_FALSE(chara.StateCheck(StateLabel::POIZ));

    AllowErrors("there is no entry");
    chara.StateSet(StateLabel::Num, 1, 1);
    EXPECT_FALSE(chara.StateCheck(StateLabel::Num));
}

TEST(Characters, TheBattleSharesLearnedSkillsACopyDoesNot) {
    CharacterInfo chara;
    chara.saveParam.skillList.Add(static_cast<SkillLabel>(9), 1);
    chara.battleActiveSkillList.push_back(chara.saveParam.skillList[0]);
    const CharacterSaveParam saved = chara.saveParam;
    for (int i = 10; i < 50; ++i) chara.saveParam.skillList.Add(static_cast<SkillLabel>(i), 1);
    chara.saveParam.skillList[0]->lv = 3;
    EXPECT_EQ(chara.battleActiveSkillList[0]->lv, 3);
    EXPECT_EQ(saved.skillList[0]->lv, 1);
}

TEST(Pieces, AreOfOneKindWhateverTheirNumber) {
    const EquipInfo sword{.label = EquipLabel::EQUIP_ONESWORD_01, .have = 3};
    EXPECT_TRUE(sword.Equals({.label = EquipLabel::EQUIP_ONESWORD_01}));
    EXPECT_FALSE(sword.Equals({.label = EquipLabel::EQUIP_ONESWORD_01, .magic2 = RuneLabel::ENCHANT_HP_UP_001}));
}

// Games saved by earlier versions must go on loading.
TEST(SavedRecords, KeepTheirFormat) {
    const std::string slot = Json::Write(SaveSlotData());
    EXPECT_TRUE(slot.starts_with(
        R"({"randomPos":0,"mapLabel":0,"playerPosition":{"x":0,"y":0,"z":0},"playerRotation":[0,0],)"));
    for (const char* part :
         {R"("recipeList":[],)", R"("wikiRecipeList":[],)", R"("jewel":0,)",
          R"("playerSaveParam":[{"fID":0,"sName":"","mainJob":0,)",
          R"("registerList":[{"equipInfo":{"label":0,"have":0,"magic1":0,"magic2":0},"registNum":0,"pricePer":100,)",
          R"("selectFormation":1,"battleAiType":0,)"})
        EXPECT_NE(slot.find(part), slot.npos) << part;
    EXPECT_TRUE(Json::Write(SaveSlotHeaderSet()).starts_with(R"({"header":[{"enabled":false,"calendarWeek":0,)"));
    EXPECT_TRUE(Json::Write(OptionData())
                    .starts_with(R"({"enable":false,"padMode":0,"padSize":0,"joyStickType":0,)"
                                 R"("joyStickPosition":{"x":-100,"y":-52},"BgmVal":5,)"));
    EXPECT_EQ(Json::Write(LanguageData{Language::EN}), R"({"language":1})");
}

TEST(SavedRecords, ComeBackAsTheyWere) {
    SaveSlotData slot;
    slot.playerSaveParam[2].skillList.Add(static_cast<SkillLabel>(12), 4);
    slot.playerSaveParam[2].aiUseSkill[5] = false;
    slot.equipList = {{.label = EquipLabel::EQUIP_KNIFE_02, .have = 2, .magic1 = RuneLabel::ENCHANT_MP_UP_001}};
    slot.mapEnemyList = {{.position = {1.5f, 0.5f, -3}, .active = true, .repopTime = 0.1f}};
    slot.questStateList[4] = eQuestState::GET;
    slot.CalendarTime = 1234.567f;

    SaveSlotData read;
    EXPECT_EQ(Json::Read(Json::Write(slot), read), "");
    EXPECT_TRUE(SameFields(read, slot));
    read.playerSaveParam[2].skillList[0]->lv = 5;
    EXPECT_FALSE(SameFields(read, slot));
}

std::string Sevens(int count) {
    std::string text = "[7";
    for (int i = 1; i < count; ++i) text += ",7";
    return text + "]";
}

TEST(SavedRecords, OtherLengthsAreBroughtToSize) {
    SaveSlotData slot;
    EXPECT_EQ(Json::Read(R"({"eventFlag":)" + Sevens(700) + "}", slot), "");
    EXPECT_EQ(slot.eventFlag[699], 7);
    EXPECT_EQ(slot.eventFlag[700], 0);
    EXPECT_EQ(Json::Read(R"({"eventFlag":)" + Sevens(800) + "}", slot), "");
    EXPECT_EQ(slot.eventFlag.back(), 7);
    EXPECT_EQ(Json::Read(R"({"playerSaveParam":[{"aiUseSkill":[],"skillList":[null,{"label":3,"lv":1}]}]})", slot), "");
    EXPECT_TRUE(slot.playerSaveParam[0].aiUseSkill.back());
    EXPECT_EQ(slot.playerSaveParam[0].skillList[0]->lv, 0) << "a hole in the list is an entry without a skill";

    SaveSlotHeaderSet headers;
    EXPECT_EQ(Json::Read(R"({"header":[{"enabled":true},{"mony":5}],"selectSlot":1})", headers), "");
    EXPECT_TRUE(headers.header[0].enabled);
    EXPECT_FALSE(headers.header[11].enabled);

    OptionData options;
    EXPECT_EQ(Json::Read(R"({"debugFlag":[1,2],"recipeCookingFilter":{"sortOder":[1,2,3,4,5]}})", options), "");
    EXPECT_EQ(options.debugFlag.size(), 2u) << "loading decides about these";
    EXPECT_EQ(options.recipeCookingFilter.sortOder.size(), 5u);
}

}  // namespace
