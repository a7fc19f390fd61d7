#include "data/excel.h"

#include <fmt/core.h>

#include "data/stored_table.h"
#include "rig/world_test.h"
#include "tables/all_rows.h"

namespace {

class Listener : public Component {};

class Store : public WorldTest {
protected:
    // A package whose tables have all their rows, each with its name.
    static std::optional<std::string> ReadAsset(std::string_view asset) {
#define TABLE(Table) \
    if (asset == #Table "_DB") return stored_table::Write(AllRows<db::Table>());
        FOR_EACH_TABLE(TABLE)
#undef TABLE
        return std::nullopt;
    }

    template <class Row>
    static std::vector<Row> AllRows() {
        std::vector<Row> rows(Row::Label::Num);
        for (int i = 0; i < Row::Label::Num; ++i) {
            const auto label = static_cast<typename Row::Label>(i);
            rows[static_cast<std::size_t>(i)].SetLabel(label, EnumNames(label)[static_cast<std::size_t>(i)]);
        }
        return rows;
    }

    double sceneTime = 0;
    ExcelDBController store{ReadAsset, [this] { return sceneTime; }};
};

// How many callbacks and pauses the loading takes when every table lasts so many seconds.
class Loading : public Store {
protected:
    void Load(double secondsEach) {
        auto& listener = world.Create("listener").AddComponent<Listener>();
        const auto run = listener.StartRoutine(store.LoadExcelData({&listener, [this, secondsEach] {
                                                                        sceneTime += secondsEach;
                                                                        ++calls;
                                                                    }}));
        for (; run.IsRunning(); ++pauses) {
            callsAtLastPause = calls;
            Frames(1);
        }
    }
    int calls = 0, pauses = 0, callsAtLastPause = 0;
};

TEST_F(Loading, PausesOnceAFramesTimeIsUsedUp) {
    Load(0.2);
    EXPECT_EQ(calls, 69);
    EXPECT_EQ(pauses, 34);
    EXPECT_EQ(callsAtLastPause, 68);
}

TEST_F(Loading, TakesOneFrameOnAFastDevice) {
    Load(0);
    EXPECT_EQ(calls, 69);
    EXPECT_EQ(pauses, 0);
}

TEST_F(Store, AnswersByLabelAndByName) {
    EXPECT_EQ(Excel::I(), &store);
    store.LoadItem();
    const db::Item& bottle = store.GetData(ItemLabel::ITEM_HEAL_BOTTLE_S);
    EXPECT_EQ(bottle.ItemLabel, 1);
    EXPECT_EQ(store.GetDataItem("ITEM_HEAL_BOTTLE_S", true), &bottle);
    EXPECT_EQ(store.GetDataItem("item_heal_bottle_s", false), nullptr);
    ExpectError("Item_DB[item_heal_bottle_s] is Unknown");
    EXPECT_EQ(store.GetDataItem("item_heal_bottle_s", true), nullptr);
}

TEST_F(Store, TheFirstOfTwoEqualNamesWins) {
    store.ItemDataObject.ListArray.resize(3);
    store.ItemDataObject.ListArray[1].ItemLabel_string = store.ItemDataObject.ListArray[2].ItemLabel_string = "TWIN";
    EXPECT_EQ(store.GetDataItem("TWIN", true), &store.ItemDataObject.ListArray[1]);
}

TEST_F(Store, ABadLabelReadsAsTheRowOfNothing) {
    store.LoadItem();
    for (const int bad : {-1, 500, static_cast<int>(ItemLabel::Num)}) {
        ExpectError(fmt::format("Item_DB has no row {}", bad));
        EXPECT_EQ(store.GetData(static_cast<ItemLabel>(bad)).ItemLabel, ItemLabel::NONE);
    }
}

TEST_F(Store, AnEmptyTableTellsItAtEveryLookup) {
    for (int i = 0; i < 2; ++i) ExpectError("Item_DB Length is 0");
    EXPECT_EQ(store.GetData(ItemLabel::ITEM_ANTIDOTE).BuyPrice, 0);
    EXPECT_EQ(store.GetDataItem("ITEM_ANTIDOTE", false), nullptr);
}

TEST(StoredTable, ComesBackWholeOrNotAtAll) {
    std::vector<db::Skill> skills(2);
    skills[1].SkillName = {"強打", "Hard Blow"};
    skills[1].UseMp = {3, 4};
    skills[1].UseLimit[9] = true;
    skills[1].DamageTime = {0, 0.1f, -1};
    const std::string bytes = stored_table::Write(skills);
    const auto read = stored_table::Read<db::Skill>(bytes);
    ASSERT_TRUE(read);
    EXPECT_TRUE(SameFields((*read)[1], skills[1]));

    EXPECT_FALSE(stored_table::Read<db::Item>(bytes)) << "another table";
    for (std::size_t length = 0; length < bytes.size(); length += 7)
        EXPECT_FALSE(stored_table::Read<db::Skill>(bytes.substr(0, length))) << length << " bytes of " << bytes.size();
}

}  // namespace
