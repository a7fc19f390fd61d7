#include <algorithm>
#include <filesystem>
#include <fstream>
#include <optional>
#include <set>

#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/text_values.h"
#include "engine/stage/canvas/layout_check.h"
#include "field/player/map_player_controller.h"
#include "pilot/battles.h"
#include "pilot/maps.h"
#include "rig/game_test.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "script/scp_controller.h"
#include "tables/EventNoteLabel.h"
#include "tables/EventObjectLabel.h"
#include "tables/EventPointLabel.h"
#include "tables/all_rows.h"
#include "town/hub/dungeon_rules.h"

using namespace Rules;

namespace {

constexpr FlagLabel step = FlagLabel::Flag_002;
constexpr int afterLastStep = 65;

bool IsRunning() { return ScpController::I()->isEnable(); }
bool IsStoryEvent(EventListLabel label) { return Row(label).SCPFile && Row(label).EventType == 0; }

// The row of a table that starts an event, or NONE.
template <class Label>
Label Starter(EventListLabel event) {
    Label found{};
    ForEachLabel<Label>([&](Label label) { found = Row(label).EventListLabel == event ? label : found; });
    return found;
}

// No table says which map an event point or object is on: "event 013 at=10,3" is a line of that map.
std::optional<SceneFileLabel> MapWith(std::string_view kind, std::string_view name) {
    const auto number = name.substr(name.rfind('_') + 1);
    for (const auto& file : std::filesystem::directory_iterator("content/maps")) {
        std::ifstream source(file.path());
        for (std::string line; file.path().extension() == ".map" && std::getline(source, line);) {
            const auto words = SplitWords(line);
            const auto found = std::ranges::find(words, kind);
            if (found != words.end() && std::find(found, words.end(), number) != words.end())
                return EnumFromName<SceneFileLabel>(file.path().stem().string());
        }
    }
    return std::nullopt;
}

// Whoever skips has also bought the best tools in the jewel shop.
struct Reader {
    Language language;
    bool skips, takesFirstAnswer;
};

class StoryTest : public GameTest, public testing::WithParamInterface<Reader> {
protected:
    StoryTest() {
        Begin(PreparedGame::NewParty);
        SwitchLanguage(GetParam().language);
        if (!GetParam().skips) return;
        for (const ItemLabel tool : {ItemLabel::TOP_MENU_01_03, ItemLabel::TOP_MENU_02_03, ItemLabel::TOP_MENU_03_03,
                                     ItemLabel::TOP_MENU_04_03, ItemLabel::TOP_MENU_05_03})
            MItem::AddItem(ITEM_TYPE::ITEM, tool, 1);
    }

    // Until no script runs and no other one follows.
    void Read() {
        int quietFrames = 0;
        const auto tapOn = [&] {
            quietFrames = IsRunning() || !SceneChangeManager::I()->isIdle() ? 0 : quietFrames + 1;
            if (IsRunning()) TapNext();
            return quietFrames > 5 || world.IsSceneLoaded("Battle") || Scene() == "Ending";
        };
        WaitUntil(tapOn, "the script to end", 900);
    }

    // Goes to where an event is due, and plays it with its battle and with whatever follows there.
    void Play(EventListLabel event) {
        SCOPED_TRACE(NameOf(event));
        const auto point = Starter<EventPointLabel>(event);
        const auto object = Starter<EventObjectLabel>(event);
        if (const auto link = Starter<MapPointLinkLabel>(event)) {
            Enter(Row(link).SceneFileLabel, link);
        } else if (point || object) {
            const auto place = point ? NameOf(point) : NameOf(object);
            const auto map = MapWith(point ? "event" : "object", place);
            ASSERT_TRUE(map) << "no map has " << place;
            Enter(*map, MapPointLinkLabel::NONE);
            AwaitControl(*this);
            StandBefore(*this, place);
            if (!IsRunning()) Tap("CommandBar/OK");  // some points begin when somebody walks into them
        } else {
            const int facility = Row(event).StackIDLabel - EventListLabel::EVENT_SYSTEM_01;
            Enter(static_cast<SceneFileLabel>(SceneFileLabel::TOWN_TOP + facility), MapPointLinkLabel::NONE);
        }
        WaitUntil(IsRunning, "the script to start");
        Read();
        if (world.IsSceneLoaded("Battle")) WinBattle();
        if (MapPlayerController::Find()) AwaitControl(*this);
        if (Scene().starts_with("Town")) ExpectGoodLayout();  // with the keeper's greeting of the day
        if (!MFunc::CheckEventOneFlag(event)) return;
        EXPECT_TRUE(Row(event).StackIDLabel && Scene() == "Town_00") << "it is still due, and is no closed door";
        closedDoors.insert(event);
    }

    // Side events come first, because some are only due for a while.
    EventListLabel NextEvent() {
        NoteDueEvents();
        EventListLabel next{};
        ForEachLabel<EventListLabel>([&](EventListLabel label) {
            const bool hasPlace = Row(label).StackIDLabel || Starter<MapPointLinkLabel>(label) ||
                                  Starter<EventPointLabel>(label) || Starter<EventObjectLabel>(label);
            if (IsStoryEvent(label) && MFunc::CheckEventOneFlag(label) && hasPlace && !closedDoors.contains(label))
                next = label;
        });
        return next;
    }

    // What the shop would bring about in time: a rank, a new day, or a piece that the story asks for.
    static void MeetDemands(const db::EventList& event) {
        if (event.FlagLabel[0] == FlagLabel::ShopRank) Game().shopRank = static_cast<ShopRankLabel>(event.FlagVal[0]);
        if (const EquipLabel piece = event.EquipLabel[0]) {
            // The opening teaches the first pot, and with every later recipe come its materials.
            for (const PartsLabel part : Row(piece).PartsRecipe)
                EXPECT_TRUE(!part || piece == EquipLabel::NOEQUIP_COOK_01 || MItem::GetInfo(part).have > 0)
                    << NameOf(part);
            MItem::AddItem(ITEM_TYPE::EQUIP, piece, 1);
        }
        ScpController::I()->FuncDayChange();
    }

    static int OpenMainNotes() {
        int count = 0;
        ForEachLabel<EventNoteLabel>([&](EventNoteLabel note) {
            count += Row(note).EventCategory == 1 && MFunc::GetFlagParam(Row(note).FlagLabel) == 1;
        });
        return count;
    }

    std::set<EventListLabel> seen;
    std::set<EventListLabel> closedDoors;  // they send everybody back to the square, each time
    bool sawEnding = false;

private:
    void Enter(SceneFileLabel scene, MapPointLinkLabel link) {
        WaitUntil([] { return SceneChangeManager::I()->isIdle(); }, "the last scene change to end");
        sawEnding = sawEnding || Scene() == "Ending";
        const MAP_MODE mode = Game().mapMode;
        if (scene >= SceneFileLabel::GRASSLAND_A01) DungeonRules::SetOut(DungeonLabel::DUNGEON_01_GRASSLAND_A_N);
        Game().mapMode = mode;
        Game().activeSceneLabel = scene;
        Game().mapStartPoint = link;
        SceneChangeManager::I()->SceneChange(Row(scene).SceneName, false);
        WaitUntil([] { return !SceneChangeManager::I()->isIdle(); }, "the scene to change");
        WaitUntil([&] { return Scene() == Row(scene).SceneName; }, "the scene");
    }

    void NoteDueEvents() {
        ForEachLabel<EventListLabel>([&](EventListLabel label) {
            if (IsStoryEvent(label) && MFunc::CheckEventOneFlag(label)) seen.insert(label);
        });
    }

    void TapNext() {
        const ScpController& script = *ScpController::I();
        if (script.MessageSeq == eMsgSeq::WAIT &&
            std::exchange(m_Checked, script.MessageText_en) != script.MessageText_en) {
            NoteDueEvents();
            for (const auto& fault : FindLayoutFaults()) ADD_FAILURE() << fault;
        }
        std::vector<Object*> targets = FindAll("SelectMessageWindow");
        if (!GetParam().takesFirstAnswer) std::ranges::reverse(targets);
        if (GetParam().skips) {
            NoteDueEvents();
            targets.push_back(Find("SkipButton"));
        }
        const auto target = std::ranges::find_if(targets, [](const Object* each) { return each && CanTap(*each); });
        TapAt(target != targets.end() ? CenterOf(**target) : glm::vec2(0, -260));
    }

    void WinBattle() {
        for (CharacterInfo& member : Game().playerInfo) MCharaParam::FillPoints(member);
        ASSERT_TRUE(AwaitCommandInput(*this) && FightAutomatically(*this) && LeaveResults(*this));
        WaitUntil(IsRunning, "the scene after the battle");
        Read();
    }

    std::string m_Checked;  // the message whose layout was checked last
};

TEST_P(StoryTest, EveryEventPlaysInItsPlaceAndTheNotesAlwaysHoldTheNextStep) {
    ForEachLabel<EnemyUnitLabel>([](EnemyUnitLabel unit) { std::ranges::fill(Edit(unit).NormalLv.Entries(), 1); });
    for (CharacterInfo& member : Game().playerInfo) member.saveParam.lv = 99;
    MFunc::SetFlagParam(step, 2);  // as the opening leaves them
    MFunc::SetFlagParam(FlagLabel::Flag_003N, 1);

    while (!HasFailure() && (NextEvent() || MFunc::GetFlagParam(step) < afterLastStep)) {
        const int current = MFunc::GetFlagParam(step);
        EXPECT_EQ(OpenMainNotes(), current < afterLastStep ? 1 : 0) << "at step " << current;
        if (!NextEvent()) MeetDemands(Row(static_cast<EventListLabel>(current)));
        ASSERT_TRUE(NextEvent()) << "the story is stuck at step " << current;
        Play(NextEvent());
    }
    Game().mapMode = MAP_MODE::HARD;
    while (!HasFailure() && NextEvent()) Play(NextEvent());

    ASSERT_TRUE(sawEnding);
    EXPECT_EQ(MItem::GetInfo(ItemLabel::ITEM_ELIXIR_BOTTLE_L).have, GetParam().skips ? 9 : 0)
        << "three in place of each tool that the party had";
    ForEachLabel<EventListLabel>(
        [&](EventListLabel label) { EXPECT_TRUE(!IsStoryEvent(label) || seen.contains(label)) << NameOf(label); });
}

TEST_P(StoryTest, EveryQuestCanBeTakenDroppedAndReported) {
    Open("Town_01");
    std::set<ScpLabel> played;
    ForEachLabel<EventListLabel>([&](EventListLabel quest) {
        if (Row(quest).EventType == 0 || !played.insert(Row(quest).SCPFile).second) return;
        SCOPED_TRACE(NameOf(quest));
        const auto run = [&](eQuestState before, std::string_view entry) {
            Game().questSelect = quest;
            Game().questStateList[quest] = before;
            MFunc::SetFlagParam(FlagLabel::Temp01, before == eQuestState::GET);  // as the board does
            ScpController::I()->SetData(Row(quest).SCPFile);
            ScpController::I()->ChangeSystemLabel(entry);
            Read();
            return Game().questStateList[quest];
        };
        EXPECT_EQ(run(eQuestState::NOW, "QUEST_INIT"),
                  GetParam().takesFirstAnswer ? eQuestState::GET : eQuestState::NOW);
        EXPECT_EQ(run(eQuestState::GET, "QUEST_CANCEL"),
                  GetParam().takesFirstAnswer ? eQuestState::NOW : eQuestState::GET);
        EXPECT_EQ(run(eQuestState::CLER, "QUEST_CLEAR"), eQuestState::END);
    });
}

INSTANTIATE_TEST_SUITE_P(Readers, StoryTest,
                         testing::Values(Reader{Language::EN, false, true}, Reader{Language::JP, false, false},
                                         Reader{Language::EN, true, true}, Reader{Language::JP, true, false}),
                         [](const auto& each) {
                             return std::string(each.param.language == Language::EN ? "English" : "Japanese") +
                                    (each.param.skips ? "Skipped" : "Read");
                         });

}  // namespace
