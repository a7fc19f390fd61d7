#include "program/start_game.h"

#include "core/packages/pool_resources.h"
#include "core/platform/app_folders.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/package.h"
#include "engine/stage/text/font.h"
#include "program/install.h"

std::string StartGame(World& world) {
    constexpr const char* incomplete = "The game is not installed completely.";
    const auto start = Package::Open(AppFolders::I().builtIn / "start");
    if (!start || !Font::Open(AppFolders::I().builtIn / "migmix-2p-bold.ttf")) return incomplete;
    InstallAll();
    Pool_Resources::ConnectSources();
    Pool_Resources::I().Take(*start);
    Pool_Resources::I().TakePictures(*start);
    for (const auto& asset : start->Assets()) {
        if (!asset.ends_with(".xml")) continue;
        const auto layout = start->Read(asset);
        if (!layout) return incomplete;
        world.templates.LoadText(*layout, "start/" + asset);
    }
    world.LoadScene("Start");
    return {};
}
