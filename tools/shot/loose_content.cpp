#include "loose_content.h"

#include <filesystem>

#include "core/common/system_define.h"
#include "engine/base/storage/asset_source.h"
#include "engine/base/storage/whole_file.h"
#include "program/install.h"

LooseContent::LooseContent(World& world)
    : m_Tables([this](std::string_view asset) { return m_Data ? m_Data->Read(asset) : std::nullopt; },
               [&world] { return world.clock.RealTime(); }) {
    InstallAll();
    for (const auto* folder : {"content/ui", "content/scenes"})
        for (const auto& file : FilesBelow(folder, ".xml")) world.templates.LoadFile(file);

    const std::string packages = "build/packages/" + std::to_string(BuildParam::ASSET_BUNDLE_VERSION);
    for (const auto& file : FilesBelow(packages))
        if (!file.has_extension()) Read(file.string());
    SetSpriteSource([this](std::string_view name) {
        for (const auto& [sheetName, sheet] : m_Sheets)
            if (auto sprite = sheet->Find(name)) return sprite;
        const auto found = m_Pictures.find(name);
        return found == m_Pictures.end() ? SpritePtr() : LoadPicture(*Package::Open(found->second), name);
    });
    SetSheetSource([this](std::string_view name) {
        const auto found = m_Sheets.find(name);
        return found == m_Sheets.end() ? nullptr : found->second;
    });

    SetAssetSource([packages](std::string_view package, std::string_view asset) {
        const auto opened = Package::Open(packages + "/" + std::string(package));
        return opened ? opened->Read(asset) : std::nullopt;
    });

    m_Data = Package::Open(packages + "/exceldb");
    const auto loading = world.routines.Start(nullptr, m_Tables.LoadExcelData(nullptr));
    while (loading.IsRunning()) world.Frame(1.0 / 30);
}

LooseContent::~LooseContent() {
    SetSpriteSource(nullptr);
    SetSheetSource(nullptr);
    SetAssetSource(nullptr);
}

void LooseContent::Read(const std::string& file) {
    const auto package = Package::Open(file);
    if (!package) return;
    for (const std::filesystem::path asset : package->Assets()) {
        const std::string name = asset.stem();
        if (asset.extension() == ".webp") m_Pictures[name] = file;
        if (asset.extension() == ".sheet")
            if (auto sheet = LoadSheet(*package, name)) m_Sheets[name] = std::make_shared<Sheet>(std::move(*sheet));
    }
}
