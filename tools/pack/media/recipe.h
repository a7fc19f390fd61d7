#pragma once

#include <fmt/core.h>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text/fields.h"
#include "engine/base/text/text_values.h"
#include "media/range.h"

class Pack;

// Recipe files describe what is made of which sources, a line for one thing or a whole series:
//
//     [sheet atlas_image/system size=64]                              a block: kind, target, options of all its lines
//     icon_0003            items/gold-coins-medium.png                a name and its sources, from back to front
//     icon_{0021..0023}    plate.svg tint=$violet  {bird,insect,dragon}.svg size=0.7
//
// Options behind a source are its own, those before the first one the line's. In a series every word has one form, or
// as many as there are names. "#" and a blank begin a comment; $name is a value of content/ui/style.xml.
// "list metals a b" appends to a list of the file; from there on $metals means {a,b}.
using Options = std::map<std::string, std::string, std::less<>>;

struct Recipe {
    struct Source {
        std::string name;
        Options options;
    };
    std::string name;
    Options options;  // its block's as well
    std::vector<Source> sources;
    std::string file;
    int line = 0;

    std::string Text() const;  // the whole recipe as text
};

struct RecipeBlock {
    std::string kind, package, name;
    Options options, each;  // of all its recipes, and of all their sources
    std::vector<Recipe> recipes;
    std::string file;
    int line = 0;

    // Where the option that a fault quotes was written: in the recipe's line or in the block's.
    int LineOf(const std::string& fault, const Recipe& recipe) const;
    // "package/name" of what a recipe makes. A figure itself is a template.
    std::string AssetOf(const std::string& recipe) const;
};

// Parses the "*.txt" files of a folder, in the order of their names.
std::vector<RecipeBlock> ReadRecipes(Pack& pack, std::string_view folder);

// The first $name that a text still has after its values were filled in; $1 and the like may be left out. Empty: none.
std::string UnknownName(std::string_view filled);

// Lists are in braces with commas, so a vector in one is written 3/4/5.
std::string WithCommas(std::string text);

// Options into a record by its field list.
struct OptionBinder {
    const Options& options;
    std::size_t used = 0;
    std::string known, problem;

    template <class T>
    void operator()(std::string_view name, T& value, auto&&...) {
        known += " " + std::string(name);
        const auto found = options.find(name);
        if (found == options.end()) return;
        ++used;
        if (!FromText(found->second, value) && !FromText(WithCommas(found->second), value))
            problem = found->first + "=" + found->second + " cannot be read";
    }

    template <class T>
    void operator()(std::string_view name, T& value, Range range) {
        (*this)(name, value);
        if (const auto found = options.find(name); found != options.end() && problem.empty() && !range.Holds(value))
            problem = fmt::format("{}={} must be from {} to {}", name, found->second, range.least, range.most);
    }
};

// Returns what is wrong with them, quoted as name=value; empty: nothing.
template <Record T>
std::string Bind(const Options& options, T& record) {
    OptionBinder binder{options};
    record.Fields(binder);
    if (!binder.problem.empty() || binder.used == options.size()) return binder.problem;
    for (const auto& [name, value] : options)
        if ((binder.known + " ").find(" " + name + " ") == std::string::npos)
            return "unknown option " + name + "=" + value + " (known are" + binder.known + ")";
    return {};
}
