#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/download_texts.h"
#include "core/packages/package_places.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "engine/base/objects/world.h"
#include "ports/field.h"
#include "ports/ui.h"
#include "tables/SceneFile.h"

// What a scene change asks of the rest of the game: overlay up, the field's controls down, packages, overlay down.

namespace {

struct ScenePackages {
    std::string scene, set;  // the second is shared by several maps; most scenes have none
};

ScenePackages PackagesOf(const std::string& scene) {
    using PackagePlaces::PackageOfScene;
    if (const auto* tables = Excel::I())
        for (const db::SceneFile& row : tables->SceneFileDataObject.ListArray)
            if (row.SceneName == scene) return {PackageOfScene(scene), PackageOfScene(row.SceneSetName)};
    return {PackageOfScene(scene), ""};
}

void Close(std::string& recorded) {
    if (!recorded.empty()) AssetBundleSystemManager::I()->UnloadAssetBundle(recorded);
    recorded.clear();
}

Routine LoadScene(std::string name) {
    co_await WaitUntil{[load = World::Current().LoadScene(name)] { return load.IsDone(); }};
}

}  // namespace

void GameSystem::SetSceneLoadCall() {
    auto& changer = *SceneChangeManager::I();
    changer.SetUnLoadStartCallback([this](std::string next) { return OnUnLoadSceneStart(std::move(next)); });
    changer.SetUnLoadCallback([this](std::string scene) { return OnUnLoadScene(std::move(scene)); });
    changer.SetUnLoadEndCallback([this] { return OnUnLoadSceneEnd(); });
    changer.SetLoadCallback(
        [this](std::string scene, bool packaged) { return OnLoadScene(std::move(scene), packaged); });
    changer.SetLoadEndCallback([this] { return OnLoadSceneEnd(); });

    // A package that was damaged is fetched while its scene loads.
    if (!AssetBundleSystemManager::IsActive(false)) return;
    auto& packages = *AssetBundleSystemManager::I();
    packages.m_DownloadCallback = {
        this, [this](int done, int total, const std::string&) {
            initLoadText->SetText(DownloadTexts::Progress(GlobalStaticParam::language(), done, total));
        }};
    packages.m_StorageCallback = {
        this, [this](std::int64_t bytes) {
            initLoadText->SetText(DownloadTexts::WaitsForStorage(GlobalStaticParam::language(), bytes));
        }};
}

Routine GameSystem::OnUnLoadSceneStart(std::string scene_name) {
    ShowLoading(scene_name != NameOf(eSceneType::Title));
    co_await NextFrame();
    Ports::Field::StopWindows();
    if (AssetBundleSystemManager::IsActive(false)) AssetBundleSystemManager::I()->UnloadAssetBundleAll();

    GlobalParam& state = *GlobalParam::I();
    state.activeEvent.clear();
    state.activeForcusEvent.clear();
    if (state.mapInitEnable) Ports::Field::HideMap();
    for (const auto& icon : state.miniMapIconObjectList) World::Current().Destroy(icon.Get());
    state.miniMapIconObjectList.clear();
    co_await NextFrame();
}

Routine GameSystem::OnUnLoadScene(std::string scene_name) {
    if (scene_name == NameOf(eSceneType::Menu)) Ports::HeaderBar::EndAnimation(true);
    co_await NextFrame();
}

Routine GameSystem::OnUnLoadSceneEnd() {
    GlobalParam::I()->ReleaseSpriteAtlasCache();
    co_await WaitFrames{2};
    if (Ports::Dialog::isActive()) Ports::Dialog::CloseDialog();
    co_await NextFrame();
}

Routine GameSystem::OnLoadScene(std::string load_scene_name, bool asset_bundle_scene) {
    if (asset_bundle_scene) {
        co_await OpenPackagesOf(load_scene_name);
        co_await LoadScene(load_scene_name);
    } else {
        co_await LoadScene(load_scene_name);
        Close(m_LoadAssetBundleName);
        Close(m_LoadAssetBundleSetName);
        co_await NextFrame();
    }
    co_await NextFrame();
}

// Packages that the last scene shares with this one stay open. A scene without a second package leaves the last one's
// open too: the next map often needs it again.
Routine GameSystem::OpenPackagesOf(std::string scene) {
    const ScenePackages wanted = PackagesOf(scene);
    if (m_LoadAssetBundleName != wanted.scene) Close(m_LoadAssetBundleName);
    if (!wanted.set.empty() && m_LoadAssetBundleSetName != wanted.set) Close(m_LoadAssetBundleSetName);
    co_await NextFrame();

    auto& packages = *AssetBundleSystemManager::I();
    if (!wanted.set.empty() && m_LoadAssetBundleSetName.empty()) {
        co_await packages.ILoadAssetBundle(wanted.set, true);
        m_LoadAssetBundleSetName = wanted.set;
    }
    if (m_LoadAssetBundleName.empty()) {
        co_await packages.ILoadAssetBundle(wanted.scene, true);
        m_LoadAssetBundleName = wanted.scene;
    }
}

Routine GameSystem::OnLoadSceneEnd() {
    HideLoading();
    co_await NextFrame();
}
