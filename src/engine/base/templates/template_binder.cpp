#include "engine/base/templates/template_binder.h"

#include "engine/base/templates/template_reader.h"
#include "engine/base/text/log.h"

namespace {

std::uint64_t Bit(std::ptrdiff_t index) { return std::uint64_t{1} << (index & 63); }

}  // namespace

const TemplateElement& TemplateBinder::NoElement() {
    static const TemplateElement none;
    return none;
}

const TemplateElement::Attribute* TemplateBinder::Take(std::string_view name) {
    const auto* attribute = m_Element.Find(name);
    if (attribute) m_TakenAttributes |= Bit(attribute - m_Element.attributes.data());
    return attribute;
}

const TemplateElement* TemplateBinder::TakeChild(std::string_view name, int index) {
    for (const auto& child : m_Element.children)
        if (child.name == name && index-- == 0) {
            m_TakenChildren |= Bit(&child - m_Element.children.data());
            return &child;
        }
    return nullptr;
}

int TemplateBinder::CountChildren(std::string_view name) const {
    int count = 0;
    for (const auto& child : m_Element.children) count += child.name == name;
    return count;
}

std::vector<int> TemplateBinder::Targets(std::string_view name, bool required) {
    const auto* attribute = Take(name);
    if (!attribute) {
        if (required) Fail(name, "is missing");
        return {};
    }
    if (!attribute->resolved) {
        attribute->targets.clear();
        attribute->resolved = true;
        for (const auto& path : ExpandNames(attribute->value)) {
            const int target = ResolveTemplatePath(m_Source, m_Node, path);
            if (target >= 0) {
                attribute->targets.push_back(target);
            } else {
                attribute->resolved = false;  // reported at every copy
                Fail(name, "finds no object \"" + path + "\"");
            }
        }
    }
    return attribute->targets;
}

std::function<void(int)> TemplateBinder::FindHandler(std::string_view name, bool callerGivesNumber,
                                                     Component*& target) {
    const auto* attribute = Take(name);
    if (!attribute) return nullptr;
    const std::string_view text = attribute->value;
    const auto colon = text.find(':'), open = text.find('('), close = text.find(')');
    const int node =
        colon == std::string_view::npos ? -1 : ResolveTemplatePath(m_Source, m_Node, text.substr(0, colon));
    const auto method = text.substr(colon + 1, std::min(open, text.size()) - colon - 1);
    std::optional<int> argument;
    if (int number = 0; open < close && FromText(text.substr(open + 1, close - open - 1), number)) argument = number;
    if (node >= 0)
        for (const auto& part : m_Made[node]->Components()) {
            const auto index = &part - m_Made[node]->Components().data();
            HandlerSearch search(*part, method, argument);
            m_Source.nodes[node].parts[index].type->handlers(*part, search);
            if (!search.function || (search.needsNumber && !callerGivesNumber)) continue;
            target = part.get();
            return search.function;
        }
    Fail(name, "finds no handler \"" + attribute->value + "\"");
    return nullptr;
}

bool TemplateBinder::Finish() {
    for (std::size_t i = 0; i < m_Element.attributes.size(); ++i)
        if (!(m_TakenAttributes & Bit(i))) Fail(m_Element.attributes[i].name, "is not a field of it");
    for (std::size_t i = 0; i < m_Element.children.size(); ++i)
        if (!(m_TakenChildren & Bit(i)))
            Fail(m_Element.children[i].name, "is not a nested field of it, or there is one too many");
    return !m_Failed;
}

void TemplateBinder::Fail(std::string_view field, const std::string& why) {
    const TemplateElement& element = m_Element.line ? m_Element : m_Source.nodes[m_Node].parts.back().data;
    Log::Error("{}:{}: <{}> {}: {}", element.file, element.line, element.name, field, why);
    m_Failed = true;
}
