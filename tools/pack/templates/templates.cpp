#include "templates/templates.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/world.h"
#include "engine/stage/assets.h"
#include "pack.h"
#include "program/components.h"

namespace fs = std::filesystem;

namespace {

constexpr auto usedByStart = {"style.xml", "blocks.xml", "dialog.xml"};

std::vector<fs::path> FilesIn(const fs::path& folder) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".xml") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// "CommonSystem" of <scene name="CommonSystem"> lies in package "commonsystem".
std::string PackageOfScene(const std::string& text) {
    constexpr std::string_view mark = "<scene name=\"";
    const auto begin = text.find(mark);
    if (begin == text.npos) return {};
    std::string name = text.substr(begin + mark.size(), text.find('"', begin + mark.size()) - begin - mark.size());
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
}

class TemplateCompiler {
public:
    explicit TemplateCompiler(Pack& pack) : m_Pack(pack) {}

    void Add(const std::string& package, const fs::path& file) {
        const std::string text = ReadWhole(file);
        m_Pack.Add(package, file.filename().string(), text);
        // What several packages hold is checked once.
        if (std::ranges::find(m_Checked, file) != m_Checked.end()) return;
        m_Checked.push_back(file);
        const auto known = m_World.templates.Names();
        if (!m_World.templates.LoadText(text, m_Pack.Place(file))) m_Pack.Error(m_Pack.Place(file), 0, "refused");
        for (const auto& name : m_World.templates.Names())
            if (!std::ranges::binary_search(known, name)) m_Pack.Provide(package + "/" + name);
    }

    // Copies every template once, without waking it: every field, reference and picture must hold.
    void Check() {
        const auto listener = Log::SetListener([this](Log::Level level, std::string_view line) {
            if (level == Log::Level::Error) m_Pack.Refused(line);
        });
        std::string_view checked;
        const auto need = [&](std::string_view name) {
            const Template* user = m_World.templates.Find(checked);
            m_Pack.Need("*/" + std::string(name), user ? user->file : checked, 0);
        };
        SetSpriteSource([&](std::string_view name) { return need(name), std::make_shared<const Sprite>(); });
        SetSheetSource([&](std::string_view name) { return need(name), std::make_shared<const Sheet>(); });
        const auto names = m_World.templates.Names();
        for (const auto& name : names) {
            checked = name;
            m_World.templates.Check(name);
        }
        SetSheetSource(nullptr);
        SetSpriteSource(nullptr);
        Log::SetListener(listener);
    }

private:
    Pack& m_Pack;
    World m_World;
    std::vector<fs::path> m_Checked;
};

}  // namespace

void CompileTemplates(Pack& pack) {
    RegisterAllComponents();
    TemplateCompiler compiler(pack);
    for (const auto& file : FilesIn(pack.content / "ui")) compiler.Add("ui_template", file);
    for (const auto* name : usedByStart) compiler.Add("start", pack.content / "ui" / name);
    for (const auto& file : FilesIn(pack.content / "start")) compiler.Add("start", file);
    for (const auto& file : FilesIn(pack.content / "templates"))
        compiler.Add(file.parent_path().filename().string(), file);
    for (const auto& file : FilesIn(pack.content / "scenes"))
        if (const auto package = PackageOfScene(ReadWhole(file)); package.empty())
            pack.Error(pack.Place(file), 0, "holds no scene");
        else
            compiler.Add(package, file);
    compiler.Check();
}
