#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/objects/object.h"
#include "engine/base/objects/routine.h"
#include "engine/stage/audio/sound_clip.h"
#include "engine/stage/render/assets.h"

// The cache of assets read from the opened packages, keyed by package and file name without extension. An asset is read
// once and kept until its package is cleared. There is one cache for the whole run.
class Pool_Resources {
public:
    static Pool_Resources& I();

    // Reads it unless it is there. One first loaded with dontDestroy survives every Clear.
    void Load(std::string_view assetBundleName, std::string_view fileName, bool dontDestroy = false);
    Routine LoadAsync(std::string assetBundleName, std::string fileName, bool dontDestroy = false);

    // Instantiates a template; returns null for any other asset. Without a parent the copy goes into the active scene.
    // Templates stay loaded as long as their package is open, even after Clear.
    Object* Load2Create(std::string_view assetBundleName, std::string_view fileName, Object* parent = nullptr,
                        bool keepWorldPlacement = false);
    template <class T>
    T* Load2Create(std::string_view assetBundleName, std::string_view fileName, Object* parent = nullptr,
                   bool keepWorldPlacement = false) {
        Object* made = Load2Create(assetBundleName, fileName, parent, keepWorldPlacement);
        return made ? made->GetComponent<T>() : nullptr;
    }

    // A Sprite, Sheet or SoundClip, or the bytes of anything else as a std::string. Null for an asset of another type.
    template <class T>
    std::shared_ptr<const T> Load2Data(std::string_view assetBundleName, std::string_view fileName,
                                       bool dontDestroy = false) {
        Load(assetBundleName, fileName, dontDestroy);
        const Asset* asset = _GetData(assetBundleName, fileName);
        const auto* data = asset ? std::get_if<std::shared_ptr<const T>>(asset) : nullptr;
        return data ? *data : nullptr;
    }
    // All pictures of a sheet, read again each time.
    std::vector<SpritePtr> Load2Sprites(std::string_view assetBundleName, std::string_view fileName);

    void Clear(std::string_view assetBundleName);
    void Clear();

    // All sheets of a package at once, kept until it is forgotten: its templates name their pictures.
    void Take(const Package& package);
    void TakePictures(const Package& package);  // the same for single pictures
    // Has the textures of a cached sheet uploaded with the next frame instead of at their first use.
    void PreloadSheet(std::string_view assetBundleName, std::string_view fileName) const;
    void Forget(std::string_view assetBundleName);
    void Forget() { m_PoolInfoList.clear(); }

    // Among the pictures of all open packages.
    SpritePtr FindSprite(std::string_view name);

    // Makes this cache the source of the pictures, sheets and sounds that templates and tables name.
    static void ConnectSources();

private:
    struct TemplateAsset {};  // templates are in the world's store as soon as their package is open
    using Asset = std::variant<TemplateAsset, SpritePtr, std::shared_ptr<const Sheet>, SoundClipPtr,
                               std::shared_ptr<const std::string>>;
    struct PoolInfo {
        std::string filePath;
        bool dontDestroy;
        Asset pData;
    };
    struct PoolList {
        std::string AssetBundleName;
        std::vector<PoolInfo> List;
    };

    // Returns null for an asset that is cached already and, after logging why, for one that cannot be requested.
    const Package* PackageToRead(std::string_view assetBundleName, std::string_view fileName) const;
    SpritePtr FindLoadedSprite(std::string_view name) const;
    void Keep(std::string_view assetBundleName, PoolInfo info);
    static bool Read(const Package& package, const std::string& fileName, Asset& asset);
    const Asset* _GetData(std::string_view assetBundleName, std::string_view fileName) const;

    std::vector<PoolList> m_PoolInfoList;
    // Pictures that no open package has: rows ask for them again and again.
    std::set<std::string, std::less<>> m_Missing;
    bool isBusy = false;  // a read that takes several frames is under way
};
