#include <openssl/rand.h>
#include <random>

#include "core/common/q_save_data.h"
#include "core/game/global_static_param.h"
#include "core/publisher/vorna_billing.h"
#include "ports/field.h"
#include "rig/frame_test.h"
#include "rig/full_disk.h"
#include "rig/neutral_tables.h"
#include "rules/m_chara_param.h"
#include "saving/m_save_load.h"
#include "saving/slot_store.h"
#include "tables/ExpTable.h"
#include "tables/SceneFile.h"
#include "tables/Skill.h"

namespace {

class SavingTest : public FrameTest {
protected:
    SavingTest() {
        SystemDefine::I().m_List.push_back({"SAVE_DATA_CRIPT", false, "", "", ""});
        MSaveLoad::Forget();
        FillNeutral(tables);
        for (auto& level : tables.ExpTableDataObject.ListArray) level.NextPoint = 100;
        auto& scenes = tables.SceneFileDataObject.ListArray;
        scenes[SceneFileLabel::TOWN_TOP].SceneName = "Town_00";
        scenes[SceneFileLabel::GRASSLAND_A01].SceneName = "Grassland_A01";
        AddScene("Town_00");
        AddScene("Grassland_A01");
        game.playerInfo[0].saveParam.sName = "ハル";
        game.playerInfo[0].saveParam.lv = 7;
        game.activeSceneLabel = SceneFileLabel::GRASSLAND_A01;
        Ports::Field::mapPlayer = [this] { return player; };
    }
    ~SavingTest() override {
        Ports::ClearAll();
        MSaveLoad::Forget();
    }

    std::string Stored(const char* key) const { return preferences.Get(key); }

    GlobalParam& game = *GlobalParam::I();
    std::optional<Ports::Field::MapPlayer> player = Ports::Field::MapPlayer{{1, 2, 3}, {0, -1}};
};

constexpr auto slot3 = "vorna_quorvellane_04";

TEST_F(SavingTest, RecordsAreStoredAsPlainJson) {
    GlobalStaticParam::SaveLanguage({Language::EN});
    ASSERT_TRUE(MSaveLoad::SystemSave());
    ASSERT_TRUE(MSaveLoad::Save(3, false, -64));
    EXPECT_EQ(Stored("language_settings"), "{\"language\":1}");
    EXPECT_TRUE(Stored("system").starts_with("{\"enable\":"));
    EXPECT_TRUE(Stored("slot_header").starts_with("{\"header\":[{\"enabled\":"));
    const std::string slot = Stored(slot3);
    EXPECT_TRUE(slot.starts_with("{\"randomPos\":"));
    for (const char* part :
         {"\"recipeList\":[]", "\"wikiRecipeList\":[]", "\"jewel\":0", "\"playerPosition\":{\"x\":1,\"y\":2,\"z\":3}"})
        EXPECT_NE(slot.find(part), slot.npos) << part;
}

TEST_F(SavingTest, TheCipherIsTheStoredFormat) {
    SetFlag("SAVE_DATA_CRIPT", true);
    ExpectError(
        "language_settings is not saved: the build enciphers saved games, but its settings hold no key and "
        "vector of 16 characters each");
    EXPECT_FALSE(GlobalStaticParam::SaveLanguage({Language::EN})) << "never silently plain text";
    EXPECT_FALSE(preferences.Has("language_settings"));

    auto& settings = const_cast<BuildSettings&>(BuildSettings::I());
    settings.saveKey = "0123456789abcdef";
    settings.saveVector = "fedcba9876543210";
    EXPECT_TRUE(GlobalStaticParam::SaveLanguage({Language::EN}));
    EXPECT_EQ(Stored("language_settings"), "uG4Yk0MLOi1QH0VDamLucw==");
    const std::string text = R"({"selectSlot":12,"note":"abcde"})";
    EXPECT_EQ(qSavedataCript::Encrypt(text), "7L8pyTInG1aNwTdwvLAZh3VFNplg58esDBJU6Ab0sdU=");
    EXPECT_EQ(qSavedataCript::Decrypt(qSavedataCript::Encrypt(text + "あ")), text + "あ");
    for (const char* foreign : {"{\"language\":1}", "####", "uG4Y", "uG4Yk0MLOi1QH0VDamLucw="})
        EXPECT_NE(qSavedataCript::Decrypt(foreign), foreign);
    settings = {};
}

TEST_F(SavingTest, SlotsHeadersAndPlacesFollowTheSlotNumber) {
    game.CalendarWeek = 2;
    game.CalendarDay = 3;
    game.CalendarTime = 4.5f;
    game.shopRank = ShopRankLabel::RANK_05;
    game.mony = 6;
    game.clearNum = 7;
    ASSERT_TRUE(MSaveLoad::Save(3, true, -64));
    EXPECT_TRUE(
        SameFields(game.saveSlotHeader.header[3],
                   {true, 2, 3, 4.5f, SceneFileLabel::GRASSLAND_A01, ShopRankLabel::RANK_05, 6, 7, true, {"ハル", 7}}));
    EXPECT_EQ(game.saveSlotHeader.selectSlot, 3);
    ASSERT_TRUE(MSaveLoad::Save(10, false, -128));
    EXPECT_EQ(game.saveSlotHeader.selectSlot, 3);
    ASSERT_TRUE(MSaveLoad::Save(11, false, -64));
    EXPECT_EQ(game.saveSlotData[11]->playerPosition, glm::vec3(0));

    player.reset();  // in town: the place of the last save stays
    game.activeSceneLabel = SceneFileLabel::TOWN_TOP;
    ASSERT_TRUE(MSaveLoad::Save(3, false, -64));
    EXPECT_EQ(game.saveSlotData[3]->playerPosition, glm::vec3(1, 2, 3));
    game.activeSceneLabel = SceneFileLabel::GRASSLAND_A01;  // another map, none taken: it would be in a wall
    ASSERT_TRUE(MSaveLoad::Save(3, false, -64));
    EXPECT_EQ(game.saveSlotData[3]->playerPosition, glm::vec3(0));

    ASSERT_TRUE(MSaveLoad::Load(10));
    EXPECT_EQ(game.playerPosition, glm::vec3(1, 2, 3));
    EXPECT_EQ(game.playerRotation, (std::array<float, 2>{0, -1}));
    EXPECT_EQ(game.saveSlotHeader.selectSlot, 3);
    const std::string headers = Stored("slot_header");
    ASSERT_TRUE(MSaveLoad::Load(11));
    EXPECT_EQ(Stored("slot_header"), headers);
    AllowErrors("There is no save slot");
    EXPECT_FALSE(MSaveLoad::Save(12, false, 0));
}

TEST_F(SavingTest, ABuildMayLeaveOutMostAutomaticSaves) {
    const auto saves = [&](const auto& save) {
        const std::string before = Stored("vorna_quorvellane_11");
        ++game.mony;
        save(-64);
        return Stored("vorna_quorvellane_11") != before;
    };
    for (const bool mini : {false, true}) {
        SetFlag("AUTO_SAVE_MINI", mini);
        EXPECT_EQ(saves([](float height) { MSaveLoad::AutoSave(height); }), !mini);
        EXPECT_TRUE(saves([](float height) { MSaveLoad::AutoSaveAlways(height); }));
    }
}

TEST_F(SavingTest, ALoadedGameIsTheSavedOne) {
    game.random = RandomTableManager({5, 12, 7, 3});
    game.random.Initialize(2);
    EXPECT_EQ(game.random.GetRange(0, 10), 7);
    game.mony = 500;
    game.eventFlag[5] = 9;
    game.equipList.push_back({.label = EquipLabel::EQUIP_KNIFE_01, .have = 2});
    game.proficiencySkill = {SkillLabel::SKILL_141_EQUIP_SWORDBREAK};
    ASSERT_TRUE(MSaveLoad::Save(11, false, -64));
    EXPECT_EQ(game.random.GetRange(0, 10), 3);
    EXPECT_EQ(game.random.GetRange(0, 10), 5);
    game.mony = 120;
    game.eventFlag[5] = 0;
    game.equipList.clear();
    game.proficiencySkill.clear();

    ASSERT_TRUE(MSaveLoad::Load(11));
    EXPECT_EQ(game.mony, 500);
    EXPECT_EQ(game.eventFlag[5], 9);
    ASSERT_EQ(game.equipList.size(), 1u);
    EXPECT_EQ(game.proficiencySkill.size(), 1u);
    EXPECT_EQ(game.playerInfo[0].saveParam.sName, "ハル");
    EXPECT_EQ(game.playerInfo[4].dID, 4);
    EXPECT_EQ(game.jewel, Vorna_Billing::I()->GetPoint());
    EXPECT_EQ(game.random.GetRange(0, 10), 3);
    EXPECT_EQ(game.random.GetRange(0, 10), 5);
    EXPECT_TRUE(Changer().isIdle()) << "a retry stays in its scene";
    ASSERT_TRUE(MSaveLoad::Load(11));
}

TEST_F(SavingTest, OlderAndDamagedRecordsAreMended) {
    const auto load = [&](const std::string& text) {
        preferences.Set(slot3, text);
        return MSaveLoad::Load(3);
    };
    std::string flags = "1";
    for (int i = 1; i < 800; ++i) flags += ",1";
    ASSERT_TRUE(load("{\"eventFlag\":[" + flags + "]}"));
    EXPECT_EQ(game.eventFlag.back(), 1);
    ASSERT_TRUE(load("{\"eventFlag\":[" + flags.substr(0, 2 * 700 - 1) + "]}"));
    EXPECT_EQ(game.eventFlag[699], 1);
    EXPECT_EQ(game.eventFlag[700], 0);
    EXPECT_EQ(game.activeSceneLabel, SceneFileLabel::TOWN_TOP) << "without a scene it goes on in the town";

    ASSERT_TRUE(load(R"({"mapLabel":999,"selectFormation":99,"battleAiType":-3,"registerList":[{"pricePer":0}],
                        "playerSaveParam":[{"fID":2,"lv":9999,"aiUseSkill":[]},{"fID":2,"mainJob":-7}]})"));
    EXPECT_EQ(game.selectFormation, FormationLabel::FORMATION_01);
    EXPECT_EQ(game.battleAiType, eAIType::Normal);
    EXPECT_EQ(game.registerList[0].pricePer, 100);
    const auto& hero = game.playerInfo[0].saveParam;
    EXPECT_EQ(hero.lv, 99);
    EXPECT_EQ(hero.fID, 0);
    EXPECT_TRUE(hero.aiUseSkill.back());
    EXPECT_EQ(game.playerInfo[1].saveParam.mainJob, JobLabel::NONE);
    EXPECT_EQ(hero.equip[0].label, EquipLabel::EQUIP_NOWEAPON);

    ASSERT_TRUE(load(
        R"({"shopRank":0,"itemList":[{"label":9},{"label":0,"have":2147483647}],"equipList":[{"label":5,"have":-9}],
                        "playerSaveParam":[{"lv":0,"skillList":[{"label":1,"lv":-2000000000}]}]})"));
    EXPECT_EQ(game.shopRank, ShopRankLabel::RANK_01);
    EXPECT_EQ(game.itemList[1].label, 1);
    EXPECT_LT(game.itemList[1].have, 1000);
    EXPECT_EQ(game.equipList[0].have, 0);
    EXPECT_EQ(hero.lv, 1);
    EXPECT_EQ(hero.skillList[0]->lv, 0);

    tables.SkillDataObject.ListArray[1].SkillLvMax = 5;
    ASSERT_TRUE(
        load(R"({"playerSaveParam":[{"lv":3,"exp":250,"hpNow":500,"mpNow":60,"skillList":[{"label":1,"lv":10}]}]})"));
    EXPECT_EQ(hero.skillList[0]->lv, 5) << "above its last level it would do nothing";
    EXPECT_EQ(hero.lv, 5) << "levels have become cheaper since then";
    EXPECT_EQ(hero.exp, 50);
    EXPECT_EQ(hero.hpNow, MCharaParam::GetParam(game.playerInfo[0], CharaParamType::HpMax));
    EXPECT_EQ(hero.mpNow, MCharaParam::GetParam(game.playerInfo[0], CharaParamType::MpMax));

    game.mony = 77;
    EXPECT_FALSE(load("{\"mony\":")) << "a damaged slot changes nothing";
    EXPECT_FALSE(MSaveLoad::Load(7)) << "nor does an empty one";
    EXPECT_EQ(game.mony, 77);
    ASSERT_TRUE(MSaveLoad::Save(3, false, -64));
    EXPECT_EQ(Stored((std::string(slot3) + "_damaged").c_str()), "{\"mony\":") << "somebody may still mend it";
}

TEST_F(SavingTest, LostHeadersAreMadeAnewFromTheSlots) {
    ASSERT_TRUE(MSaveLoad::Save(2, false, -64));
    for (const char* damaged : {"", "{\"header\":[{"}) {
        preferences.Set("slot_header", damaged);
        MSaveLoad::Forget();
        game.saveSlotHeader = {};
        MSaveLoad::ReadHeaders();
        EXPECT_TRUE(game.saveSlotHeader.header[2].enabled);
        EXPECT_EQ(game.saveSlotHeader.header[2].playerInfo.lv, 7);
        EXPECT_FALSE(game.saveSlotHeader.header[3].enabled);
    }
}

TEST_F(SavingTest, AFailedSaveLeavesSlotAndHeadersAsTheyWere) {
    const auto folder = std::filesystem::temp_directory_path() / "failed-save-test";
    std::filesystem::remove_all(folder);
    Preferences store(folder / "save.db");
    ASSERT_TRUE(MSaveLoad::Save(3, false, -64));
    const std::string slot = store.Get(slot3), headers = store.Get("slot_header");
    game.mony = 999;
    AllowErrors("Saving failed");
    for (const int target : {3, 4}) {
        const FullDisk full;
        EXPECT_FALSE(MSaveLoad::Save(target, false, -64));
        EXPECT_EQ(game.saveSlotHeader.header[target].enabled, target == 3);
        EXPECT_EQ(game.saveSlotHeader.header[target].mony, 0);
    }
    EXPECT_EQ(store.Get(slot3), slot);
    EXPECT_EQ(store.Get("slot_header"), headers);
    EXPECT_FALSE(store.Has("vorna_quorvellane_05"));
    std::filesystem::remove_all(folder);
}

TEST_F(SavingTest, OptionsAreApplied) {
    preferences.Set("system", R"({"BgmVal":7,"debugFlag":[1,1],"recipeCookingFilter":{"sortOder":[1,2,3,4,5]},
                                  "kokoEatFilter":{"sortOder":[1,2,3,4]}})");
    preferences.Set("language_settings", "{\"language\":2}");
    MSaveLoad::SystemLoad();
    EXPECT_EQ(GlobalStaticParam::OptionData().BgmVal, 7);
    EXPECT_EQ(game.debugFlag[0], 0) << "switches of another length are dropped";
    EXPECT_EQ(game.recipeCookingFilter.sortOder, std::vector<int>(6));
    EXPECT_EQ(game.kokoEatFilter.sortOder, (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(Stored("language_settings"), "{\"language\":1}") << "the device's, once chosen";
}

// Whatever is in a slot, no other slot suffers and nothing crashes.
TEST_F(SavingTest, SurvivesAnyStoredText) {
    for (int slot = 0; slot < 10; ++slot) ASSERT_TRUE(MSaveLoad::Save(slot, false, -64));
    const std::string good = Stored(slot3);
    std::mt19937 random(7);
    for (int round = 0; round < 150; ++round) {
        std::string text = good;
        const std::size_t at = random() % text.size();
        switch (round % 5) {
            case 0:
                text.resize(at);
                break;
            case 1:
                text[at] = static_cast<char>(random());
                break;
            case 2:
                text.insert(at, text);
                break;
            case 3:
                text.replace(at, 1, "99999999999999999999");
                break;
            default:
                text.insert(at, std::string(40, "[{"[random() % 2]));
                break;
        }
        preferences.Set(slot3, text);
        if (MSaveLoad::Load(3)) EXPECT_TRUE(MSaveLoad::Save(11, false, -64));
    }
    for (const int slot : {0, 9}) EXPECT_TRUE(MSaveLoad::Load(slot));
}

TEST_F(SavingTest, LoadingKeepsTheFiltersOfTheOptions) {
    const std::array filters{&game.recipeCookingFilter, &game.cookingRegiFilter, &game.kokoEatFilter,
                             &game.cookingEatFilter};
    for (int order = 0; auto* filter : filters) filter->sortOder = {3, 1, ++order};
    ASSERT_TRUE(MSaveLoad::SystemSave());
    game.arenaLeague = ArenaLeagueLabel::ARENALEAGUE_R1_05;
    ASSERT_TRUE(MSaveLoad::Save(11, false, 0) && MSaveLoad::Load(11));
    for (int order = 0; const auto* filter : filters) EXPECT_EQ(filter->sortOder, (std::vector{3, 1, ++order}));
    EXPECT_EQ(game.arenaLeague, ArenaLeagueLabel::NONE);
}

}  // namespace
