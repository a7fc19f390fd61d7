// A game being saved, until it is on the disk. Aims: below 5 ms for a full slot, below 33 ms (a frame) for the two
// saves when a monster is met. The file is in the folder for temporary files: TMPDIR chooses the disk.

#include <algorithm>
#include <benchmark/benchmark.h>
#include <filesystem>

#include "core/common/system_define.h"
#include "engine/base/storage/preferences.h"
#include "saving/slot_store.h"

namespace {

// All encyclopedias known, every kind of thing owned, 200 stacks of equipment.
SaveSlotData FullSlot() {
    SaveSlotData data;
    const auto count = [](auto& list) {
        for (auto& entry : list) entry.have = 99;
    };
    const auto see = [](auto&... lists) { (std::fill(lists.begin(), lists.end(), 2), ...); };
    count(data.itemList);
    count(data.partsList);
    count(data.runeList);
    see(data.wikiItemList, data.wikiPartsList, data.wikiEquipList, data.wikiRuneList, data.wikiBookList,
        data.wikiRecipeEquipList, data.wikiRecipePartsList, data.wikiEnemyList);
    for (auto& mastery : data.proficiencyList) mastery.param = 50;
    for (int i = 1; i <= 200; ++i)
        data.equipList.push_back({static_cast<EquipLabel>(i), 99, static_cast<RuneLabel>(i), RuneLabel::NONE});
    for (auto& member : data.playerSaveParam)
        for (int i = 1; i <= 40; ++i) member.skillList.Add(static_cast<SkillLabel>(i), 5);
    return data;
}

// So many slots one after the other, each with something new in it.
void Save(benchmark::State& state) {
    SystemDefine::I().m_List.push_back({"SAVE_DATA_CRIPT", state.range(1) != 0, "", "", ""});
    auto& settings = const_cast<BuildSettings&>(BuildSettings::I());
    settings.saveKey = settings.saveVector = "0123456789abcdef";
    const auto folder = std::filesystem::temp_directory_path() / "bench_saving";
    std::filesystem::remove_all(folder);
    {
        Preferences preferences(folder / "preferences.db");
        SaveSlotData data = FullSlot();
        for (auto _ : state) {
            ++data.mony;
            for (int slot = 10; slot < 10 + state.range(0); ++slot)
                if (!SlotStore::I().Write(slot, data, SlotStore::I().Headers())) state.SkipWithError("not saved");
        }
        state.counters["bytes"] = static_cast<double>(preferences.Get("vorna_quorvellane_11").size());
    }
    SlotStore::I().Forget();
    SystemDefine::I().m_List.clear();
    std::filesystem::remove_all(folder);
}
BENCHMARK(Save)
    ->ArgNames({"slots", "cipher"})
    ->Args({1, 0})
    ->Args({2, 0})
    ->Args({2, 1})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
