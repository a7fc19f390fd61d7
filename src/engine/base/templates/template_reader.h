#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/templates/template.h"

// A parsed file of templates.
struct TemplateStore::Source {
    std::string_view file;  // kept for good: copies of its elements name it
    pugi::xml_document document;
    std::vector<pugi::xml_node> elements;  // one a template
    std::vector<std::ptrdiff_t> lineStarts;

    int LineOf(pugi::xml_node node) const;
};

// Lays one template out as a list of nodes, nested ones included.
class TemplateReader {
public:
    TemplateReader(TemplateStore& store, const TemplateStore::Source& source, std::string name)
        : m_Store(store), m_Source(source), m_Name(std::move(name)), m_Style(store.m_Style) {
        m_Style.Set("name", m_Name);
    }

    // Null when something was refused.
    std::unique_ptr<Template> Read(pugi::xml_node element);

private:
    void ReadObject(pugi::xml_node element, int parent, int scope);
    void ReadUse(pugi::xml_node element, int parent);
    void ReadOverride(pugi::xml_node element, int nestedRoot);
    void ReadAttributes(pugi::xml_node element, int node, std::string_view skip = {});
    void ReadContent(pugi::xml_node element, int node);
    bool ReadPlace(std::string_view name, std::string_view value, TemplateNode& node);
    void ReadPart(pugi::xml_node element, int node);
    TemplateElement ReadElement(pugi::xml_node element) const;
    void Fail(pugi::xml_node element, const std::string& why);

    TemplateStore& m_Store;
    const TemplateStore::Source& m_Source;
    std::string m_Name;
    Style m_Style;  // with $name for the template's own
    std::unique_ptr<Template> m_Result;
    bool m_Failed = false;
};

// The node that a reference names, seen from another one; -1 where there is none.
int ResolveTemplatePath(const Template& source, int from, std::string_view path);
