#include "engine/base/templates/template_reader.h"

#include <algorithm>
#include <cctype>
#include <fmt/core.h>
#include <iterator>
#include <optional>
#include <set>

#include "engine/base/templates/template_binder.h"
#include "engine/base/text/log.h"
#include "engine/base/text/text_values.h"

namespace {

// A class's own name; a few begin with a small letter.
bool IsComponent(const char* name) {
    return std::isupper(static_cast<unsigned char>(name[0])) != 0 || FindComponentType(name);
}

bool IsPlainObject(std::string_view name) { return name == "object" || name == "template" || name == "scene"; }

std::map<std::string, ElementReader, std::less<>>& Readers() {
    static std::map<std::string, ElementReader, std::less<>> readers;
    return readers;
}

// center, top, bottomleft ...: a point of the parent's rectangle.
std::optional<glm::vec2> NamedPoint(std::string_view name) {
    if (name == "center") return glm::vec2(0.5f);
    glm::vec2 point(0.5f);
    if (name.starts_with("top")) point.y = 1, name.remove_prefix(3);
    if (name.starts_with("bottom")) point.y = 0, name.remove_prefix(6);
    if (name == "left") return glm::vec2(0, point.y);
    if (name == "right") return glm::vec2(1, point.y);
    return name.empty() && point.y != 0.5f ? std::optional(point) : std::nullopt;
}

bool ReadAnchor(std::string_view text, Place& place) {
    if (const auto point = NamedPoint(text)) {
        place.anchorMin = place.anchorMax = *point;
        return true;
    }
    const auto corners = SplitWords(text);
    if (corners.empty() || corners.size() > 2) return false;
    return FromText(corners.front(), place.anchorMin) && FromText(corners.back(), place.anchorMax);
}

// Margins left, bottom, right, top; or two, for the sides and for the ends; or one for all.
bool ReadFill(std::string_view text, Place& place) {
    glm::vec4 margin;
    if (glm::vec2 two; FromText(text, two))
        margin = {two.x, two.y, two.x, two.y};
    else if (!FromText(text, margin))
        return false;
    place.anchorMin = {0, 0};
    place.anchorMax = {1, 1};
    place.size = {-margin.x - margin.z, -margin.y - margin.w};
    place.position = {margin.x + (place.size.x) * place.pivot.x, margin.y + place.size.y * place.pivot.y, 0};
    return true;
}

bool ReadScale(std::string_view text, Place& place) {
    glm::vec2 scale;
    if (!FromText(text, scale)) return false;
    place.scale = {scale, text.find(',') == std::string_view::npos ? scale.x : 1};
    return true;
}

bool ReadPosition(std::string_view text, Place& place) {
    if (std::count(text.begin(), text.end(), ',') == 2) return FromText(text, place.position);
    glm::vec2 position;
    if (text.find(',') == std::string_view::npos || !FromText(text, position)) return false;
    place.position = {position, 0};
    return true;
}

// Copies of a nested template have other indices in their new list.
void ForgetTargets(TemplateElement& element) {
    for (auto& attribute : element.attributes) attribute.resolved = false;
    for (auto& child : element.children) ForgetTargets(child);
}

bool IsBelow(const Template& source, int node, int root) {
    while (node > root) node = source.nodes[node].parent;
    return node == root;
}

int FindByName(const Template& source, int from, std::string_view name) {
    for (int scope = source.nodes[from].scope;; scope = source.nodes[source.nodes[scope].parent].scope) {
        for (int i = scope; i < static_cast<int>(source.nodes.size()); ++i)
            if (source.nodes[i].name == name && IsBelow(source, i, scope)) return i;
        if (scope == 0) return -1;
    }
}

int FindChild(const Template& source, int parent, std::string_view name) {
    for (int i = parent + 1; i < static_cast<int>(source.nodes.size()); ++i)
        if (source.nodes[i].parent == parent && source.nodes[i].name == name) return i;
    return -1;
}

std::set<std::string_view>& CopyFields() {
    static std::set<std::string_view> names;
    return names;
}

std::vector<std::string> CopiedBy(const Template& source) {
    std::vector<std::string> names;
    for (const auto& node : source.nodes)
        for (const auto& part : node.parts)
            for (const auto& attribute : part.data.attributes)
                if (CopyFields().contains(attribute.name))
                    std::ranges::move(ExpandNames(attribute.value), std::back_inserter(names));
    return names;
}

// Templates of packages that are not open yet are followed when they are first used.
bool CopiesItself(TemplateStore& store, const Template& source) {
    std::set<std::string> seen;
    std::vector<std::string> open = CopiedBy(source);
    while (!open.empty()) {
        const std::string name = std::move(open.back());
        open.pop_back();
        if (name == source.name) return true;
        if (!seen.insert(name).second) continue;
        if (const Template* copied = store.Find(name)) std::ranges::move(CopiedBy(*copied), std::back_inserter(open));
    }
    return false;
}

// Reading, drawing and destroying a tree all recurse, so its depth must be bounded.
constexpr int deepestNesting = 100;

struct DepthCheck final : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node&) override { return depth() < deepestNesting; }
};

}  // namespace

int ResolveTemplatePath(const Template& source, int from, std::string_view path) {
    int node = from;
    if (path.starts_with('/')) {
        node = 0;
        path.remove_prefix(1);
    }
    while (!path.empty() && node >= 0) {
        const auto end = std::min(path.find('/'), path.size());
        const auto step = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        if (step == ".") continue;
        if (step == "..")
            node = source.nodes[node].parent;
        else if (step.starts_with('#'))
            node = FindByName(source, node, step.substr(1));
        else
            node = FindChild(source, node, step);
    }
    return node;
}

int TemplateStore::Source::LineOf(pugi::xml_node node) const {
    return static_cast<int>(std::upper_bound(lineStarts.begin(), lineStarts.end(), node.offset_debug()) -
                            lineStarts.begin());
}

void RegisterCopyFields(std::initializer_list<std::string_view> names) { CopyFields().insert(names); }

void RegisterElement(std::string_view name, ElementReader reader) { Readers().emplace(name, reader); }

bool TemplateStore::LoadText(std::string_view text, std::string_view file) {
    static std::set<std::string, std::less<>> files;
    auto source = std::make_shared<Source>();
    source->file = *files.emplace(file).first;
    source->lineStarts.push_back(0);
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '\n') source->lineStarts.push_back(static_cast<std::ptrdiff_t>(i + 1));

    const auto result = source->document.load_buffer(text.data(), text.size());
    if (!result) {
        const auto line = std::upper_bound(source->lineStarts.begin(), source->lineStarts.end(), result.offset) -
                          source->lineStarts.begin();
        Log::Error("{}:{}: {}", file, line, result.description());
        return false;
    }
    if (DepthCheck check; !source->document.traverse(check)) {
        Log::Error("{}: elements are nested more than {} deep", file, deepestNesting);
        return false;
    }
    const pugi::xml_node top = source->document.document_element();
    if (std::string_view(top.name()) == "style") {
        m_Style.Read(top);
        return true;
    }
    bool good = true;
    const auto take = [&](pugi::xml_node element) {
        const auto other = Readers().find(element.name());
        if (other == Readers().end())
            source->elements.push_back(element);
        else
            good = other->second(element, fmt::format("{}:{}", file, source->LineOf(element))) && good;
    };
    if (IsPlainObject(top.name()) || Readers().contains(top.name()))
        take(top);
    else
        for (const auto child : top.children())
            if (child.type() == pugi::node_element) take(child);

    for (std::size_t i = 0; i < source->elements.size(); ++i) {
        const auto names = ExpandNames(source->elements[i].attribute("name").value());
        const auto known = std::ranges::find_if(names, [&](const auto& name) { return m_Entries.contains(name); });
        if (names.empty() || known != names.end() || !IsPlainObject(source->elements[i].name())) {
            std::string problem = "expected a <template> or <scene> with a name";
            if (known != names.end()) {
                const Entry& first = m_Entries.find(*known)->second;
                problem = fmt::format("a second template named \"{}\"; the first is in {}:{}", *known,
                                      first.source->file, first.source->LineOf(first.source->elements[first.index]));
            }
            Log::Error("{}:{}: {}", file, source->LineOf(source->elements[i]), problem);
            good = false;
            continue;
        }
        for (const auto& name : names) m_Entries[name] = {source, static_cast<int>(i)};
    }
    return good;
}

void TemplateStore::Forget(std::string_view filePrefix) {
    std::erase_if(m_Entries, [&](const auto& entry) { return entry.second.source->file.starts_with(filePrefix); });
}

const Template* TemplateStore::Find(std::string_view name) {
    const auto found = m_Entries.find(name);
    if (found == m_Entries.end()) return nullptr;
    Entry& entry = found->second;
    static int nesting = 0;  // templates that are being read, each using the next
    if (entry.state == Entry::Fresh && nesting < deepestNesting) {
        ++nesting;
        entry.state = Entry::InWork;  // a template that nests itself finds nothing here
        entry.laidOut = TemplateReader(*this, *entry.source, found->first).Read(entry.source->elements[entry.index]);
        entry.state = Entry::Done;
        if (entry.laidOut && CopiesItself(*this, *entry.laidOut)) {
            Log::Error("{}:{}: template \"{}\" would copy itself without end", entry.source->file,
                       entry.laidOut->nodes[0].line, name);
            entry.laidOut = nullptr;
        }
        --nesting;
    }
    return entry.laidOut.get();
}

std::unique_ptr<Template> TemplateReader::Read(pugi::xml_node element) {
    m_Result = std::make_unique<Template>();
    m_Result->name = m_Name;
    m_Result->file = m_Source.file;
    m_Result->isScene = std::string_view(element.name()) == "scene";
    ReadObject(element, -1, 0);
    if (!m_Result->nodes.empty()) m_Result->nodes[0].name = m_Name;
    return m_Failed ? nullptr : std::move(m_Result);
}

void TemplateReader::ReadObject(pugi::xml_node element, int parent, int scope) {
    const int index = static_cast<int>(m_Result->nodes.size());
    TemplateNode node;
    node.parent = parent;
    node.scope = scope;
    node.line = m_Source.LineOf(element);
    node.file = m_Source.file;
    if (parent >= 0) node.layer = m_Result->nodes[parent].layer;

    if (!IsPlainObject(element.name())) {
        std::string type = element.name();
        type[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(type[0])));
        const auto* component = FindComponentType(type);
        if (!component) return Fail(element, "unknown element <" + std::string(element.name()) + ">");
        TemplateElement data;
        data.name = type;
        data.line = node.line;
        data.file = m_Source.file;
        node.parts.push_back({component, std::move(data)});
    }
    m_Result->nodes.push_back(std::move(node));
    ReadAttributes(element, index);
    ReadContent(element, index);
}

void TemplateReader::ReadContent(pugi::xml_node element, int node) {
    for (const auto child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        if (IsComponent(child.name()))
            ReadPart(child, node);
        else if (std::string_view(child.name()) == "use")
            ReadUse(child, node);
        else if (std::string_view(child.name()) != "at")  // overrides of a <use>, read by it
            ReadObject(child, node, m_Result->nodes[node].scope);
    }
}

void TemplateReader::ReadAttributes(pugi::xml_node element, int index, std::string_view skip) {
    TemplateNode& node = m_Result->nodes[index];
    const std::string_view elementName = element.name();
    const bool hasOwnPart = !node.parts.empty();
    for (const auto attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        if (name == skip) continue;
        const std::string value = m_Style.Fill(attribute.value());
        if (name == "name") {
            node.name = value;
        } else if (name == "tag") {
            node.tag = value;
        } else if (name == "layer") {
            if (!FromText(value, node.layer)) Fail(element, "layer: cannot read \"" + value + "\"");
        } else if (name == "active") {
            if (!FromText(value, node.active)) Fail(element, "active: cannot read \"" + value + "\"");
        } else if (!ReadPlace(name, value, node)) {
            if (!hasOwnPart)
                Fail(element, "unknown or unreadable field " + std::string(name) + "=\"" + value + "\"");
            else
                node.parts.front().data.Set(name, value);
        }
    }
    if (node.name.empty()) node.name = elementName;
}

bool TemplateReader::ReadPlace(std::string_view name, std::string_view value, TemplateNode& node) {
    Place& place = node.place;
    if (name == "anchor") return ReadAnchor(value, place);
    if (name == "dock") {
        if (!ReadAnchor(value, place)) return false;
        place.pivot = place.anchorMin;
        return true;
    }
    if (name == "fill") return ReadFill(value, place);
    if (name == "pivot") return FromText(value, place.pivot);
    if (name == "pos") return ReadPosition(value, place);
    if (name == "size") return FromText(value, place.size);
    if (name == "scale") return ReadScale(value, place);
    if (name == "rotation") return FromText(value, place.rotation);
    return false;
}

TemplateElement TemplateReader::ReadElement(pugi::xml_node element) const {
    TemplateElement result;
    result.name = element.name();
    result.line = m_Source.LineOf(element);
    result.file = m_Source.file;
    for (const auto attribute : element.attributes())
        result.attributes.push_back({attribute.name(), m_Style.Fill(attribute.value())});
    for (const auto child : element.children())
        if (child.type() == pugi::node_element) result.children.push_back(ReadElement(child));
    return result;
}

void TemplateReader::ReadPart(pugi::xml_node element, int index) {
    const auto* type = FindComponentType(element.name());
    if (!type) return Fail(element, "unknown component " + std::string(element.name()));
    auto& parts = m_Result->nodes[index].parts;
    TemplateElement data = ReadElement(element);
    const auto known = std::find_if(parts.begin(), parts.end(), [&](const auto& part) { return part.type == type; });
    if (known == parts.end()) {
        parts.push_back({type, std::move(data)});
        return;
    }
    for (auto& attribute : data.attributes) known->data.Set(attribute.name, std::move(attribute.value));
    for (auto& child : data.children) {
        // A nested record given again replaces the old one, a list of them as a whole.
        std::erase_if(known->data.children,
                      [&](const auto& old) { return old.name == child.name && old.line != data.line; });
        child.line = data.line;
        known->data.children.push_back(std::move(child));
    }
}

void TemplateReader::ReadUse(pugi::xml_node element, int parent) {
    const std::string name = m_Style.Fill(element.attribute("template").value());
    const Template* nested = m_Store.Find(name);
    if (!nested) {
        const auto entry = m_Store.m_Entries.find(name);
        const bool isLoop = entry != m_Store.m_Entries.end() && entry->second.state == TemplateStore::Entry::InWork;
        return Fail(element, isLoop ? "template \"" + name + "\" nests itself" : "no usable template \"" + name + "\"");
    }
    const int offset = static_cast<int>(m_Result->nodes.size());
    for (TemplateNode node : nested->nodes) {
        node.parent = node.parent < 0 ? parent : node.parent + offset;
        node.scope += offset;
        for (auto& part : node.parts) ForgetTargets(part.data);
        m_Result->nodes.push_back(std::move(node));
    }
    ReadAttributes(element, offset, "template");
    for (const auto child : element.children("at")) ReadOverride(child, offset);
    ReadContent(element, offset);
}

void TemplateReader::ReadOverride(pugi::xml_node element, int nestedRoot) {
    const std::string path = element.attribute("path").value();
    const int node = ResolveTemplatePath(*m_Result, nestedRoot, path);
    if (node < nestedRoot) return Fail(element, "no object \"" + path + "\" in the nested template");
    ReadAttributes(element, node, "path");
    ReadContent(element, node);
}

void TemplateReader::Fail(pugi::xml_node element, const std::string& why) {
    Log::Error("{}:{}: {}", m_Source.file, m_Source.LineOf(element), why);
    m_Failed = true;
}
