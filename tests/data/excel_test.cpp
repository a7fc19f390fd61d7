/*
 * Checks the store of game tables: loading them all in a routine, looking rows up by label or
 * name, and writing and reading the stored form. The fixture makes a package in memory, where each
 * table has all its rows and each row its label's name. Time is a plain number that the tests
 * move, so the pauses during loading can be counted exactly.
 */
#include "data/excel.h"

#include <fmt/core.h>

#include "data/stored_table.h"
#include "engine/base/text/fields.h"
#include "rig/world_test.h"
#include "tables/ItemLabel.h"
#include "tables/all_labels.h"
#include "tables/all_rows.h"

namespace {

class Listener : public Component {};

class Store : public WorldTest {
protected:
    // A package whose tables have all their rows, each with its name.
    static std::optional<std::string> ReadAsset(std::string_view asset) {
// One comparison for each table in the list. For Item it matches the asset Item_DB and gives back
// rows of db::Item.
#define TABLE(Table) \
    if (asset == #Table "_DB") return StoredRows<db::Table>();
        FOR_EACH_TABLE(TABLE)
#undef TABLE
        return std::nullopt;
    }

    // Row::Label::Num is the number of rows, so the index of a row is the same as its label.
    template <class Row>
    static std::string StoredRows() {
        std::vector<Row> rows(Row::Label::Num);
        for (int i = 0; i < Row::Label::Num; ++i) {
            const auto label = static_cast<typename Row::Label>(i);
            rows[static_cast<std::size_t>(i)].SetLabel(label, NameOf(label));
        }
        return stored_table::Write(stored_table::RowsOf(rows));
    }

    // The store reads this through its clock function, so a test decides how long loading seems to
    // take.
    double sceneTime = 0;
    ExcelDBController store{ReadAsset, [this] { return sceneTime; }};
};

// How many callbacks and pauses the loading takes when every table lasts so many seconds.
class Loading : public Store {
protected:
    void Load(double secondsEach) {
        auto& listener = world.Create("listener").AddComponent<Listener>();
        // The callback runs after each table and moves the clock by secondsEach, as if the table
        // had taken that long.
        const auto run = listener.StartRoutine(store.LoadExcelData({&listener, [this, secondsEach] {
                                                                        sceneTime += secondsEach;
                                                                        ++calls;
                                                                    }}));
        // The routine has already run up to its first pause when the loop begins. If it finished
        // in that go, the body is never entered and pauses stays 0.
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
    // A pause comes after every second table: 34 pauses cover 68 tables, and the last one is
    // loaded after the final pause.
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
    // The same row, not an equal copy, so the addresses can be compared.
    EXPECT_EQ(store.GetDataItem("ITEM_HEAL_BOTTLE_S", true), &bottle);
    // Case matters in names. The second argument decides whether an unknown name is reported as an
    // error.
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
    // One below the first row, one far outside and one just past the end. The caller still gets a
    // row it can read, the one for NONE.
    for (const int bad : {-1, 500, static_cast<int>(ItemLabel::Num)}) {
        ExpectError(fmt::format("Item_DB has no row {}", bad));
        EXPECT_EQ(store.GetData(static_cast<ItemLabel>(bad)).ItemLabel, ItemLabel::NONE);
    }
}

TEST_F(Store, AnEmptyTableTellsItAtEveryLookup) {
    // One error for each of the two lookups below, the second of which asks for no report of
    // unknown names.
    for (int i = 0; i < 2; ++i) ExpectError("Item_DB Length is 0");
    EXPECT_EQ(store.GetData(ItemLabel::ITEM_ANTIDOTE).BuyPrice, 0);
    EXPECT_EQ(store.GetDataItem("ITEM_ANTIDOTE", false), nullptr);
}

TEST(StoredTable, ComesBackWholeOrNotAtAll) {
    // The first row keeps its defaults, so the values in the second show that rows are kept apart.
    std::vector<db::Skill> skills(2);
    skills[1].SkillName = {"強打", "Hard Blow"};
    skills[1].UseMp = {3, 4};
    skills[1].UseLimit[9] = true;
    skills[1].DamageTime = {0, 0.1f, -1};
    const std::string bytes = stored_table::Write(stored_table::RowsOf(skills));
    std::vector<db::Skill> read;
    stored_table::Read(bytes, read);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[1].SkillName, skills[1].SkillName);
    EXPECT_EQ(read[1].UseMp, skills[1].UseMp);
    EXPECT_EQ(read[1].UseLimit, skills[1].UseLimit);
    EXPECT_EQ(read[1].DamageTime, skills[1].DamageTime);

    std::vector<db::Item> items;
    // The bytes are whole but belong to Skill, so reading them as Item must give nothing.
    stored_table::Read(bytes, items);
    EXPECT_TRUE(items.empty()) << "another table";
    // Tries cuts at 0, 7, 14 and so on, below the full length. The list still holds two rows at
    // the first cut, which shows that a failed read also drops what was there.
    for (std::size_t length = 0; length < bytes.size(); length += 7) {
        stored_table::Read(bytes.substr(0, length), read);
        EXPECT_TRUE(read.empty()) << length << " bytes of " << bytes.size();
    }
}

}  // namespace
