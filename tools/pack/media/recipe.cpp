#include "media/recipe.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <span>
#include <sstream>

#include "engine/base/storage/whole_file.h"
#include "engine/base/templates/style.h"
#include "pack.h"

namespace fs = std::filesystem;

namespace {

class RecipeReader {
public:
    RecipeReader(Pack& pack, const fs::path& file) : m_Pack(pack), m_File(pack.Place(file)), m_Style(pack.style) {
        std::istringstream text(ReadWhole(file));
        for (std::string line; std::getline(text, line);) {
            ++m_Line;
            std::string_view told = line;
            if (const auto remark = told.starts_with("# ") ? 0 : told.find(" # "); remark != told.npos)
                told = told.substr(0, remark);
            told = Trim(told);
            if (told.empty() || told == "#") continue;
            if (told.starts_with('['))
                ReadBlock(told.substr(1, told.size() - 1 - told.ends_with(']')));
            else if (told.starts_with("list "))
                ReadList(told);
            else
                ReadLine(told);
        }
    }

    std::vector<RecipeBlock> blocks;

private:
    void Fail(const std::string& why) { m_Pack.Error(m_File, m_Line, why); }

    std::string Fill(std::string_view told) {
        std::string filled = m_Style.Fill(told);
        if (const auto name = UnknownName(filled); !name.empty())
            Fail(name + " is neither a value of ui/style.xml nor a list of this file");
        return filled;
    }

    static bool AddOption(Options& options, std::string_view word) {
        const auto equals = word.find('=');
        if (equals == word.npos) return false;
        options[std::string(word.substr(0, equals))] = word.substr(equals + 1);
        return true;
    }

    void ReadBlock(std::string_view told) {
        auto& block = blocks.emplace_back();
        block.file = m_File;
        block.line = m_Line;
        const std::string filled = Fill(told);
        const auto words = SplitWords(filled);
        const auto slash = words.size() < 2 ? std::string_view::npos : words[1].find('/');
        if (slash == std::string_view::npos) return Fail("expected [kind package/name options]");
        block.kind = words[0];
        block.package = words[1].substr(0, slash);
        block.name = words[1].substr(slash + 1);
        m_Under.clear();
        m_Over.clear();
        for (std::size_t i = 2; i < words.size(); ++i) {
            const bool isEach = words[i].starts_with("each.");
            if (!AddOption(isEach ? block.each : block.options, words[i].substr(isEach ? 5 : 0)))
                Fail("expected option=value");
        }
    }

    void ReadList(std::string_view told) {
        const std::string filled = Fill(told);
        const auto words = SplitWords(filled);
        if (words.size() < 3) return Fail("expected list NAME WORD...");
        const std::string name(words[1]);
        std::string& list = m_Lists[name];
        for (const auto word : std::span(words).subspan(2)) list.append(list.empty() ? "" : ",").append(word);
        m_Style.Set(name, "{" + list + "}");
    }

    void ReadLine(std::string_view told) {
        if (blocks.empty()) return Fail("expected a [block] before the first recipe");
        const std::string filled = Fill(told);
        std::vector<std::vector<std::string>> words;
        std::size_t mostForms = 1;
        for (const auto word : SplitWords(filled)) {
            words.push_back(ExpandNames(word));
            mostForms = std::max(mostForms, words.back().size());
        }
        const std::string first = words[0][0];
        const bool isLayer = first == "under" || first == "over";
        const auto count = isLayer ? mostForms : words[0].size();
        for (const auto& forms : words)
            if (forms.size() != 1 && forms.size() != count)
                return Fail(forms[0] + " ... has " + std::to_string(forms.size()) + " forms for " +
                            std::to_string(count) + " names");
        std::vector<Recipe> recipes;
        for (std::size_t i = 0; i < count; ++i)
            recipes.push_back(ReadForm(words, i, isLayer ? Options() : blocks.back().each));
        if (isLayer)
            (first == "under" ? m_Under : m_Over) = std::move(recipes);
        else if (AddLayer(m_Under, recipes, true) && AddLayer(m_Over, recipes, false))
            std::ranges::move(recipes, std::back_inserter(blocks.back().recipes));
    }

    Recipe ReadForm(const std::vector<std::vector<std::string>>& words, std::size_t form, const Options& each) const {
        const auto word = [&](std::size_t w) { return words[w][words[w].size() == 1 ? 0 : form]; };
        Recipe recipe{word(0), blocks.back().options};
        recipe.file = m_File;
        recipe.line = m_Line;
        for (std::size_t w = 1; w < words.size(); ++w)
            if (!AddOption(recipe.sources.empty() ? recipe.options : recipe.sources.back().options, word(w)))
                recipe.sources.push_back({word(w), each});
        return recipe;
    }

    // A layer has one form, or one for each recipe of the series.
    bool AddLayer(const std::vector<Recipe>& layer, std::vector<Recipe>& recipes, bool below) {
        if (layer.empty()) return true;
        if (layer.size() != 1 && layer.size() != recipes.size()) {
            Fail("the layer of line " + std::to_string(layer[0].line) + " has other forms than this series");
            return false;
        }
        for (std::size_t i = 0; i < recipes.size(); ++i) {
            auto& sources = recipes[i].sources;
            const auto& added = layer[layer.size() == 1 ? 0 : i].sources;
            sources.insert(below ? sources.begin() : sources.end(), added.begin(), added.end());
        }
        return true;
    }

    Pack& m_Pack;
    std::string m_File;
    Style m_Style;  // with the file's lists
    std::map<std::string, std::string> m_Lists;
    int m_Line = 0;
    std::vector<Recipe> m_Under, m_Over;
};

}  // namespace

std::string UnknownName(std::string_view filled) {
    for (auto dollar = filled.find('$'); dollar != filled.npos; dollar = filled.find('$', dollar + 1)) {
        const std::string_view rest = filled.substr(dollar + 1);
        const auto isLetter = [](unsigned char c) { return std::isalnum(c) != 0; };
        const auto* end = std::ranges::find_if_not(rest, isLetter);
        if (end != rest.begin() && std::isdigit(static_cast<unsigned char>(rest.front())) == 0)
            return "$" + std::string(rest.begin(), end);
    }
    return {};
}

int RecipeBlock::LineOf(const std::string& fault, const Recipe& recipe) const {
    for (const Options* common : {&options, &each})
        for (const auto& [name, value] : *common)
            if ((" " + fault).find(" " + name + "=" + value + " ") != std::string::npos) return line;
    return recipe.line;
}

std::string RecipeBlock::AssetOf(const std::string& recipe) const {
    return package + "/" + recipe + (kind == "figures" ? "_figure" : "");
}

std::string WithCommas(std::string text) {
    std::ranges::replace(text, '/', ',');
    return text;
}

std::string Recipe::Text() const {
    std::string text = name;
    const auto add = [&](const Options& told) {
        for (const auto& [option, value] : told) text += " " + option + "=" + value;
    };
    add(options);
    for (const auto& source : sources) {
        text += " " + source.name;
        add(source.options);
    }
    return text + "\n";
}

std::vector<RecipeBlock> ReadRecipes(Pack& pack, std::string_view folder) {
    std::vector<RecipeBlock> blocks;
    std::map<std::string, std::string> known;
    for (const auto& file : FilesIn(pack.content / folder, ".txt"))
        for (auto& block : RecipeReader(pack, file).blocks) {
            for (const auto& recipe : block.recipes) {
                const std::string place = recipe.file + ":" + std::to_string(recipe.line);
                const auto [first, isNew] = known.emplace(block.AssetOf(recipe.name), place);
                if (!isNew)
                    pack.Error(recipe.file, recipe.line, recipe.name + " is made twice, first in " + first->second);
            }
            blocks.push_back(std::move(block));
        }
    return blocks;
}
