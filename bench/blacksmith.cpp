// The workshop's lists in a late game with every recipe known. Aims: any recipe list opens in under 5 ms, and the trees
// add under 10 ms to the start, where they are only parsed.

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "blacksmith/rules/shelves.h"
#include "catalog/categories.h"
#include "catalog/recipes.h"
#include "engine/base/storage/asset_source.h"
#include "engine/stage/canvas/button.h"
#include "pilot/pilot.h"

namespace {

struct Workshop : Pilot {
    explicit Workshop(std::string_view button) {
        Begin(PreparedGame::LateGame);
        Open("Town_02");
        TapText(button);
        Settle();
    }

    void Click(std::string_view path) { Find(path)->GetComponentInChildren<Button>()->Click(); }
};

// Builds, sorts and draws the list with its detail panel and category bar.
void OpenRecipeTab(benchmark::State& state) {
    Workshop workshop("Craft");
    int tab = 0;
    for (auto _ : state) workshop.Click(fmt::format("Tab{}", ++tab % 3));
}
BENCHMARK(OpenRecipeTab)->Iterations(300)->Unit(benchmark::kMillisecond);

void ListMaterialsAndTheirRecipes(benchmark::State& state) {
    Workshop workshop("Craft by Material");
    for (auto _ : state) {
        benchmark::DoNotOptimize(Catalog::Materials(Catalog::everything, false));
        benchmark::DoNotOptimize(Catalog::RecipesUsing(PartsLabel::PARTS_002, Catalog::everything, true));
    }
}
BENCHMARK(ListMaterialsAndTheirRecipes)->Iterations(300)->Unit(benchmark::kMillisecond);

void RefreshFullShelves(benchmark::State& state) {
    Workshop workshop("Shelves");
    Shelves::FillAutomatically();
    for (auto _ : state) Shelves::CountChoices();
}
BENCHMARK(RefreshFullShelves)->Iterations(300)->Unit(benchmark::kMillisecond);

void ParseTrees(benchmark::State& state) {
    Pilot game;
    game.Begin(PreparedGame::NewParty);
    const std::string text = *ReadAsset("ui_template/equip_trees.xml");
    for (auto _ : state) TemplateStore().LoadText(text, "equip_trees.xml");
}
BENCHMARK(ParseTrees)->Iterations(100)->Unit(benchmark::kMillisecond);

// The first time, when it is instantiated.
void ShowLargestTree(benchmark::State& state) {
    Workshop workshop("Equipment Tree");
    workshop.Click("Tab1");
    for (auto _ : state) workshop.Click("Categories/7");
}
BENCHMARK(ShowLargestTree)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
