#include "templates/templates.h"

#include <algorithm>
#include <array>
#include <set>

#include "core/packages/package_places.h"
#include "core/scenes/state_behaviour.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/log.h"
#include "engine/base/text/text_values.h"
#include "engine/stage/animation/animation_graph.h"
#include "engine/stage/render/assets.h"
#include "pack.h"
#include "program/install.h"
#include "ui/animation/ui_animation.h"
#include "ui/parts/object_pool_manager.h"

namespace fs = std::filesystem;

namespace {

constexpr auto usedByStart = {"style.xml", "blocks.xml", "dialog.xml"};

// The package of the scene that a file holds; empty if there is none.
std::string PackageOf(const std::string& text) {
    constexpr std::string_view mark = "<scene name=\"";
    const auto begin = text.find(mark);
    if (begin == text.npos) return {};
    const auto name = begin + mark.size();
    return PackagePlaces::PackageOfScene(text.substr(name, text.find('"', name) - name));
}

bool IsEndless(const TemplateElement& clip) {
    const auto* type = clip.Find("tempType");
    UIAnimationFuncParam param;
    if (!type || !FromText(type->value, param.tempType)) return false;
    const UIAnimationSetupParam setup = SetupOf(param);
    return setup.loop || setup.toIdle;
}

void AddTargets(const TemplateElement& element, std::set<int>& nodes) {
    for (const auto& attribute : element.attributes) nodes.insert(attribute.targets.begin(), attribute.targets.end());
    for (const auto& child : element.children) AddTargets(child, nodes);
}

// The nodes whose clips somebody may wait for: all that fields name, but for the marks that are made to move for ever.
std::set<int> AwaitedNodes(const Template& source) {
    std::set<int> named, marks;
    for (const auto& node : source.nodes)
        for (const auto& part : node.parts)
            AddTargets(part.data, part.type->name == TypeName<UITapWaitManager>() ? marks : named);
    for (const int mark : marks) named.erase(mark);
    return named;
}

// The first element that names a picture.
const TemplateElement* FindUse(const TemplateElement& element, std::string_view name) {
    for (const auto& attribute : element.attributes)
        if (attribute.value.find(name) != attribute.value.npos) return &element;
    for (const auto& child : element.children)
        if (const auto* found = FindUse(child, name)) return found;
    return nullptr;
}

const TemplateElement* FindUse(const Template& source, std::string_view name) {
    for (const auto& node : source.nodes)
        for (const auto& part : node.parts)
            if (const auto* found = FindUse(part.data, name)) return found;
    return nullptr;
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
        Load(package, m_Pack.Place(file), text);
    }

    void Add(const GeneratedScene& scene) {
        m_Pack.Add(scene.package, "scene.xml", scene.text);
        Load(scene.package, scene.file, scene.text);
    }

    void Load(const std::string& package, const std::string& file, const std::string& text) {
        const auto known = m_World.templates.Names();
        if (!m_World.templates.LoadText(text, file)) m_Pack.Error(file, 0, "refused");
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
            const TemplateElement* user = FindUse(*m_World.templates.Find(checked), name);
            m_Pack.Need("*/" + std::string(name), user ? user->file : checked, user ? user->line : 0);
        };
        SetSpriteSource([&](std::string_view name) { return need(name), std::make_shared<const Sprite>(); });
        SetSheetSource([&](std::string_view name) { return need(name), std::make_shared<const Sheet>(); });
        const auto names = m_World.templates.Names();
        for (const auto& name : names) {
            checked = name;
            if (!m_World.templates.Check(name)) continue;
            const Template& source = *m_World.templates.Find(name);
            CheckClips(source);
            if (source.isScene) CheckStates(source);
            for (const auto& node : source.nodes)
                for (const auto& part : node.parts) {
                    if (part.type->name == TypeName<ObjectPoolManager>()) CheckPools(part.data);
                    CheckAttributes(part.data);
                }
        }
        SetSheetSource(nullptr);
        SetSpriteSource(nullptr);
        Log::SetListener(listener);
    }

private:
    // A pool lends by the template's name.
    void CheckPools(const TemplateElement& pools) {
        for (const auto& pool : pools.attributes) {
            if (pool.name == "uiScrollListCategoryNum") continue;
            std::set<std::string> known;
            for (const auto& name : ExpandNames(pool.value))
                if (!known.insert(name).second)
                    m_Pack.Error(pools.file, pools.line, pool.name + " names " + name + " twice");
                else if (pool.name == "uiEquipTreeList")  // laid out later, from the tables
                    m_Pack.Need("ui_template/" + name, pools.file, pools.line);
                else if (!m_World.templates.Find(name))
                    m_Pack.Error(pools.file, pools.line, pool.name + " names " + name + ", which is no template");
        }
    }

    // What components use later: "listChildTemplate" and the like, animation graphs, and times.
    void CheckAttributes(const TemplateElement& element) {
        constexpr std::array<std::string_view, 5> times{"timeParam", "duration", "delay", "life", "rate"};
        for (const auto& attribute : element.attributes) {
            const auto &name = attribute.name, &value = attribute.value;
            const auto fail = [&](const char* problem) {
                m_Pack.Error(element.file, element.line, fmt::format("{}=\"{}\" {}", name, value, problem));
            };
            if (name.ends_with("Template") && !m_World.templates.Find(value)) fail("names no template");
            if (name == "graph" && !FindAnimationGraph(value)) fail("names no animation graph");
            if (std::ranges::find(times, name) != times.end() && value.find('-') != value.npos)
                fail("must not be negative");
        }
        for (const auto& child : element.children) CheckAttributes(child);
    }

    // The scene's manager runs the states that it lists, and nobody runs the others.
    void CheckStates(const Template& scene) {
        std::set<int> listed;
        for (const auto& node : scene.nodes)
            for (const auto& part : node.parts)
                if (const auto* states = part.data.Find("m_StateList"))
                    listed.insert(states->targets.begin(), states->targets.end());
        for (int i = 0; i < std::ssize(scene.nodes); ++i)
            for (const auto& [type, data] : scene.nodes[static_cast<std::size_t>(i)].parts)
                if (!listed.contains(i) && dynamic_cast<StateBehaviour*>(type->make().get()))
                    m_Pack.Error(data.file, data.line, fmt::format("no m_StateList names this {}", type->name));
    }

    void CheckClips(const Template& source) {
        for (const int node : AwaitedNodes(source))
            for (const auto& part : source.nodes[static_cast<std::size_t>(node)].parts) {
                if (part.type->name != TypeName<UIAnimation>()) continue;
                for (const auto& clip : part.data.children)
                    if (clip.name != "idleFunc" && IsEndless(clip) &&
                        m_EndlessClips.emplace(clip.file, clip.line).second)
                        m_Pack.Error(clip.file, clip.line, clip.name + " never ends, but a screen may wait for it");
            }
    }

    Pack& m_Pack;
    World m_World;
    std::vector<fs::path> m_Checked;
    std::set<std::pair<std::string_view, int>> m_EndlessClips;  // reported once, however many templates nest them
};

}  // namespace

void CompileTemplates(Pack& pack, std::span<const GeneratedScene> generated) {
    InstallAll();
    TemplateCompiler compiler(pack);
    for (const auto& file : FilesBelow(pack.content / "ui", ".xml")) compiler.Add("ui_template", file);
    for (const auto* name : usedByStart) compiler.Add("start", pack.content / "ui" / name);
    for (const auto& file : FilesBelow(pack.content / "start", ".xml")) compiler.Add("start", file);
    for (const auto& file : FilesBelow(pack.content / "templates", ".xml"))
        compiler.Add(file.parent_path().filename().string(), file);
    for (const auto& file : FilesBelow(pack.content / "scenes", ".xml"))
        if (const auto package = PackageOf(ReadWhole(file)); package.empty())
            pack.Error(pack.Place(file), 0, "holds no scene");
        else
            compiler.Add(package, file);
    for (const GeneratedScene& scene : generated) compiler.Add(scene);
    compiler.Check();
}
