#include "engine/base/templates/template.h"

#include "engine/base/storage/whole_file.h"
#include "engine/base/templates/template_binder.h"
#include "engine/base/templates/template_reader.h"
#include "engine/base/text/log.h"

const TemplateElement::Attribute* TemplateElement::Find(std::string_view attribute) const {
    for (const auto& entry : attributes)
        if (entry.name == attribute) return &entry;
    return nullptr;
}

void TemplateElement::Set(std::string_view attribute, std::string value) {
    if (const auto* found = Find(attribute))
        const_cast<Attribute*>(found)->value = std::move(value);
    else
        attributes.push_back({std::string(attribute), std::move(value)});
}

TemplateInstance::TemplateInstance(const Template& source) : m_Source(source) { m_Made.reserve(source.nodes.size()); }
TemplateInstance::~TemplateInstance() = default;

bool TemplateInstance::Work(const std::function<bool()>& enough) {
    const auto& nodes = m_Source.nodes;
    while (m_Made.size() < nodes.size()) {
        MakeNode(nodes[m_Made.size()]);
        if (enough && enough()) return false;
    }
    while (m_Bound < nodes.size()) {
        BindNode(nodes[m_Bound], *m_Made[m_Bound]);
        ++m_Bound;
        if (enough && enough()) return m_Bound == nodes.size();
    }
    return true;
}

void TemplateInstance::MakeNode(const TemplateNode& node) {
    Object* object;
    if (node.parent < 0) {
        m_Root = std::make_unique<Object>(node.name);
        object = m_Root.get();
    } else {
        object = &m_Made[node.parent]->AddChild(node.name);
    }
    object->place = node.place;
    object->tag = node.tag;
    object->m_Layer = node.layer;
    object->m_Active = node.active;
    for (const auto& part : node.parts) object->Attach(part.type->make(), part.type->hooks);
    m_Made.push_back(object);
}

void TemplateInstance::BindNode(const TemplateNode& node, Object& object) {
    for (std::size_t i = 0; i < node.parts.size(); ++i) {
        TemplateBinder binder(m_Source, m_Made, static_cast<int>(m_Bound), node.parts[i].data);
        node.parts[i].type->bind(*object.Components()[i], binder);
        m_Failed = !binder.Finish() || m_Failed;
    }
}

bool TemplateStore::LoadFile(const std::filesystem::path& path) {
    const auto text = FileExistsRead(path);
    if (!text) Log::Error("{}: cannot be read", path.string());
    return text && LoadText(*text, path.string());
}

std::vector<std::string> TemplateStore::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : m_Entries) names.push_back(name);
    return names;
}

bool TemplateStore::Check(std::string_view name) {
    const Template* found = Find(name);
    if (!found) return false;
    TemplateInstance copy(*found);
    copy.Work();
    return !copy.Failed();
}
