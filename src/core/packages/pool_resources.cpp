#include "core/packages/pool_resources.h"

#include <algorithm>

#include "core/packages/asset_bundle_system_manager.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/asset_source.h"
#include "engine/base/text/log.h"
#include "engine/stage/render/texture.h"

namespace {

const Package* OpenPackage(std::string_view name) {
    auto* packages = AssetBundleSystemManager::Find();
    return packages ? packages->GetAssetBundle(name) : nullptr;
}

}  // namespace

Pool_Resources& Pool_Resources::I() {
    static Pool_Resources pool;
    return pool;
}

bool Pool_Resources::Read(const Package& package, const std::string& fileName, Asset& asset) {
    if (package.Has(fileName + ".sheet")) {
        auto sheet = LoadSheet(package, fileName);
        if (sheet) asset = std::make_shared<const Sheet>(std::move(*sheet));
        return sheet.has_value();
    }
    if (package.Has(fileName + ".webp")) {
        SpritePtr picture = LoadPicture(package, fileName);
        asset = picture;
        return picture != nullptr;
    }
    for (const char* ending : {".wav", ".ogg"})
        if (package.Has(fileName + ending)) {
            SoundClipPtr clip = SoundClip::Read(fileName, package.StreamLater(fileName + ending));
            if (!clip) package.Read(fileName + ending);  // notices whether the package is damaged
            asset = clip;
            return clip != nullptr;
        }
    if (World::Current().templates.Find(fileName)) {
        asset = TemplateAsset();
        return true;
    }
    for (const char* ending : {".json", ".data", ""})
        if (auto bytes = package.Read(fileName + ending)) {
            asset = std::make_shared<const std::string>(std::move(*bytes));
            return true;
        }
    return false;
}

const Package* Pool_Resources::PackageToRead(std::string_view assetBundleName, std::string_view fileName) const {
    if (fileName.empty()) Log::Error("ファイルパスが空ですよ {}", fileName);
    if (fileName.empty() || _GetData(assetBundleName, fileName)) return nullptr;
    const Package* package = OpenPackage(assetBundleName);
    if (!package) Log::Error("AssetBundle is null {}", assetBundleName);
    return package;
}

void Pool_Resources::Load(std::string_view assetBundleName, std::string_view fileName, bool dontDestroy) {
    const Package* package = PackageToRead(assetBundleName, fileName);
    if (!package) return;
    Asset asset;
    if (!Read(*package, std::string(fileName), asset)) return Log::Error("LoadFile is null {}", fileName);
    Keep(assetBundleName, {std::string(fileName), dontDestroy, std::move(asset)});
}

void Pool_Resources::Keep(std::string_view assetBundleName, PoolInfo info) {
    auto entry = std::ranges::find(m_PoolInfoList, assetBundleName, &PoolList::AssetBundleName);
    if (entry == m_PoolInfoList.end()) entry = m_PoolInfoList.insert(entry, {std::string(assetBundleName), {}});
    entry->List.push_back(std::move(info));
}

void Pool_Resources::Take(const Package& package) {
    m_Missing.clear();
    constexpr std::string_view ending = ".sheet";
    for (const auto& asset : package.Assets()) {
        const std::string name = asset.ends_with(ending) ? asset.substr(0, asset.size() - ending.size()) : "";
        // Parts come with their sheet; a figure is asked for by itself.
        if (name.find('.') != name.npos || name.ends_with("_figure")) continue;
        Asset sheet;
        if (!name.empty() && !_GetData(package.Name(), name) && Read(package, name, sheet))
            Keep(package.Name(), {name, true, std::move(sheet)});
    }
}

void Pool_Resources::TakePictures(const Package& package) {
    constexpr std::string_view ending = ".webp";
    for (const auto& asset : package.Assets()) {
        const std::string name = asset.ends_with(ending) ? asset.substr(0, asset.size() - ending.size()) : "";
        if (!name.empty() && name.find('.') == name.npos)
            Keep(package.Name(), {name, true, LoadPicture(package, name)});
    }
}

void Pool_Resources::PreloadSheet(std::string_view assetBundleName, std::string_view fileName) const {
    const auto* sheet = std::get_if<SheetPtr>(_GetData(assetBundleName, fileName));
    if (!sheet) return;
    std::set<std::shared_ptr<Texture>> pages;
    for (const auto& [name, sprite] : (*sheet)->sprites) pages.insert(sprite->page);
    Texture::Preload({pages.begin(), pages.end()});
}

void Pool_Resources::Forget(std::string_view assetBundleName) {
    std::erase_if(m_PoolInfoList, [&](const PoolList& entry) { return entry.AssetBundleName == assetBundleName; });
}

void Pool_Resources::ConnectSources() {
    SetSpriteSource([](std::string_view name) { return I().FindSprite(name); });
    SetSheetSource([](std::string_view name) -> SheetPtr {
        for (const char* package : {"battle_image", "map_chara"}) {
            const Package* opened = OpenPackage(package);
            if (opened && opened->Has(std::string(name) + ".sheet")) return I().Load2Data<Sheet>(package, name);
        }
        return nullptr;
    });
    SetAssetSource([](std::string_view package, std::string_view asset) {
        const Package* opened = OpenPackage(package);
        return opened ? opened->Read(asset) : std::nullopt;
    });
    SetSoundSource([](std::string_view name) { return I().Load2Data<SoundClip>("sound", name); });
}

Routine Pool_Resources::LoadAsync(std::string assetBundleName, std::string fileName, bool dontDestroy) {
    co_await WaitUntil{[this] { return !isBusy; }};
    const Package* package = PackageToRead(assetBundleName, fileName);
    if (!package) co_return;
    Asset asset;
    if (!Read(*package, fileName, asset)) {
        Log::Error("LoadFile is null 2 {}", fileName);
        co_return;
    }
    // The flag falls with the routine, wherever its host ends.
    struct Busy {
        bool& flag;
        explicit Busy(bool& isBusy) : flag(isBusy) { flag = true; }
        ~Busy() { flag = false; }
    } busy(isBusy);
    co_await NextFrame();
    if (!_GetData(assetBundleName, fileName)) Keep(assetBundleName, {fileName, dontDestroy, std::move(asset)});
}

Object* Pool_Resources::Load2Create(std::string_view assetBundleName, std::string_view fileName, Object* parent,
                                    bool keepWorldPlacement) {
    // A template may have the name of the picture that it shows.
    if (!OpenPackage(assetBundleName) || !World::Current().templates.Find(fileName)) {
        Load(assetBundleName, fileName);  // logs what is missing
        return nullptr;
    }
    Object* made = World::Current().Instantiate(fileName, keepWorldPlacement ? nullptr : parent);
    if (made && keepWorldPlacement) made->SetParent(parent, true);
    return made;
}

std::vector<SpritePtr> Pool_Resources::Load2Sprites(std::string_view assetBundleName, std::string_view fileName) {
    const Package* package = OpenPackage(assetBundleName);
    const auto sheet = package ? LoadSheet(*package, fileName) : std::nullopt;
    std::vector<SpritePtr> sprites;
    if (sheet)
        for (const auto& [name, sprite] : sheet->sprites) sprites.push_back(sprite);
    return sprites;
}

const Pool_Resources::Asset* Pool_Resources::_GetData(std::string_view assetBundleName,
                                                      std::string_view fileName) const {
    const auto entry = std::ranges::find(m_PoolInfoList, assetBundleName, &PoolList::AssetBundleName);
    if (entry == m_PoolInfoList.end()) return nullptr;
    const auto info = std::ranges::find(entry->List, fileName, &PoolInfo::filePath);
    return info == entry->List.end() ? nullptr : &info->pData;
}

void Pool_Resources::Clear(std::string_view assetBundleName) {
    const auto entry = std::ranges::find(m_PoolInfoList, assetBundleName, &PoolList::AssetBundleName);
    if (entry != m_PoolInfoList.end())
        std::erase_if(entry->List, [](const PoolInfo& info) { return !info.dontDestroy; });
}

void Pool_Resources::Clear() {
    for (const auto& entry : m_PoolInfoList) Clear(entry.AssetBundleName);
}

SpritePtr Pool_Resources::FindLoadedSprite(std::string_view name) const {
    for (const auto& entry : m_PoolInfoList)
        for (const auto& info : entry.List) {
            if (const auto* sheet = std::get_if<std::shared_ptr<const Sheet>>(&info.pData))
                if (auto sprite = (*sheet)->Find(name)) return sprite;
            if (const auto* picture = std::get_if<SpritePtr>(&info.pData); picture && info.filePath == name)
                return *picture;
        }
    return nullptr;
}

SpritePtr Pool_Resources::FindSprite(std::string_view name) {
    if (auto sprite = FindLoadedSprite(name)) return sprite;
    if (!AssetBundleSystemManager::IsActive(false) || m_Missing.contains(name)) return nullptr;
    // A large picture is an asset of its own and is read at its first use.
    for (const Package* package : AssetBundleSystemManager::I()->OpenPackages())
        if (package->Has(std::string(name) + ".webp")) {
            SpritePtr picture = LoadPicture(*package, name);
            Keep(package->Name(), {std::string(name), false, picture});
            return picture;
        }
    m_Missing.emplace(name);
    return nullptr;
}
