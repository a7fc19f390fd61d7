#include "program/start_game.h"

#include "core/packages/pool_resources.h"
#include "core/platform/app_folders.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/package.h"
#include "program/install.h"

std::string StartGame(World& world) {
    const auto start = Package::Open(AppFolders::I().builtIn / "start");
    if (!start) return "The game is not installed completely.";
    InstallAll();
    Pool_Resources::ConnectSources();
    Pool_Resources::I().Take(*start);
    Pool_Resources::I().TakePictures(*start);
    for (const auto& asset : start->Assets())
        if (asset.ends_with(".xml")) world.templates.LoadText(start->Read(asset).value_or(""), "start/" + asset);
    world.LoadScene("Start");
    return {};
}
