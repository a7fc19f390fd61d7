#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/objects/object.h"
#include "engine/base/objects/types.h"
#include "engine/base/templates/style.h"

namespace pugi {
class xml_node;
}

// An element of a template as written: a component's fields, or a nested record of one.
struct TemplateElement {
    struct Attribute {
        std::string name, value;
        // For references: the nodes they name, found at the first copy and the same for all.
        mutable std::vector<int> targets;
        mutable bool resolved = false;
    };

    std::string name;
    std::vector<Attribute> attributes;
    std::vector<TemplateElement> children;
    int line = 0;
    std::string_view file;

    const Attribute* Find(std::string_view attribute) const;
    void Set(std::string_view attribute, std::string value);
};

struct TemplateNode {
    struct Part {
        const ComponentType* type;
        TemplateElement data;
    };

    std::string name, tag;
    int layer = 0;
    bool active = true;
    Place place;
    int parent = -1;  // before it in the list
    int scope = 0;    // the root of the nested template it was written in
    std::vector<Part> parts;
    int line = 0;
    std::string_view file;
};

// A tree of objects with their components, ready to be copied. Nested templates are already laid out in it.
struct Template {
    std::string name, file;
    bool isScene = false;
    std::vector<TemplateNode> nodes;
};

// A copy in the making. Work may be cut into slices; no hook has run when it is done.
class TemplateInstance {
public:
    explicit TemplateInstance(const Template& source);
    ~TemplateInstance();

    // Goes on until it is finished (true) or `enough` says so.
    bool Work(const std::function<bool()>& enough = nullptr);
    bool Failed() const { return m_Failed; }
    std::unique_ptr<Object> Take() { return std::move(m_Root); }

private:
    void MakeNode(const TemplateNode& node);
    void BindNode(const TemplateNode& node, Object& object);

    const Template& m_Source;
    std::unique_ptr<Object> m_Root;
    std::vector<Object*> m_Made;
    std::size_t m_Bound = 0;
    bool m_Failed = false;
};

// A file of templates may also hold elements of other kinds, each parsed by the reader registered for its name. A
// reader logs the reason and returns false for an invalid element.
using ElementReader = bool (*)(const pugi::xml_node& element, std::string_view place);
void RegisterElement(std::string_view name, ElementReader reader);

// All templates and scenes by name, parsed from text:
//
//     <template name="Dialog" size="600,320">
//         <AlphaGroup/>                                   capitalised: a component, with its fields
//         <object name="Body">...</object>                lower case: an object
//         <label name="Title" text="Hello"/>              an object with a Label; likewise image, button and others
//         <use template="Button" name="Ok" pos="0,-120">  another template, with overrides
//             <at path="Text" text="OK"/>
//             <at path="."><UIButton setupSprite="2"/></at>
//         </use>
//         <Dialog title="Title" ok="Ok" lines="Body/Line{0..3}" onClose="Ok:OnTap(1)"/>
//     </template>
//
// Places: anchor="min max" or one of center, top, bottomleft ...; dock sets the pivot as well; fill="margin" covers the
// parent; pos, size, pivot, scale, rotation.
//
// A template name="enemy_{001..132}" declares one template for each name; $name in its values is replaced by that name.
//
// References are paths: names from the component's own object down, ".." up, "/" from the template's root, "#Name" the
// first object of that name within the same template file part. Wrong content is refused with file and line.
class TemplateStore {
public:
    // Loads all templates of a text or file, or a style sheet. Templates may use ones that are loaded later. Logs the
    // reason and returns false for a text that is neither.
    bool LoadText(std::string_view text, std::string_view file);
    bool LoadFile(const std::filesystem::path& path);
    void Clear() { m_Entries.clear(); }
    void Forget(std::string_view filePrefix);  // drops the templates of files whose name begins with the prefix

    // Null for an unknown or refused one. Valid until it is forgotten.
    const Template* Find(std::string_view name);
    std::vector<std::string> Names() const;

    // Makes a copy without waking it, to see that every field and reference holds.
    bool Check(std::string_view name);

private:
    friend class TemplateReader;
    struct Source;
    struct Entry {
        std::shared_ptr<Source> source;
        int index = 0;  // of its element in the source
        std::unique_ptr<Template> laidOut;
        enum { Fresh, InWork, Done } state = Fresh;
    };

    std::map<std::string, Entry, std::less<>> m_Entries;
    Style m_Style;
};
