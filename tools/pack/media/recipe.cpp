#include "media/recipe.h"

#include "engine/base/style.h"
#include "pack.h"

#include <algorithm>
#include <sstream>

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
            else
                ReadLine(told);
        }
    }

    std::vector<RecipeBlock> blocks;

private:
    void Fail(const std::string& why) { m_Pack.Error(m_File, m_Line, why); }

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
        const std::string filled = m_Style.Fill(told);
        const auto words = SplitWords(filled);
        const auto slash = words.size() < 2 ? std::string_view::npos : words[1].find('/');
        if (slash == std::string_view::npos) return Fail("expected [kind package/name options]");
        block.kind = words[0];
        block.package = words[1].substr(0, slash);
        block.name = words[1].substr(slash + 1);
        for (std::size_t i = 2; i < words.size(); ++i)
            if (!AddOption(block.options, words[i])) Fail("expected option=value");
    }

    void ReadLine(std::string_view told) {
        if (blocks.empty()) return Fail("expected a [block] before the first recipe");
        const std::string filled = m_Style.Fill(told);
        std::vector<std::vector<std::string>> words;
        for (const auto word : SplitWords(filled)) words.push_back(ExpandNames(word));
        const auto count = words[0].size();
        for (const auto& forms : words)
            if (forms.size() != 1 && forms.size() != count)
                return Fail(forms[0] + " ... has " + std::to_string(forms.size()) + " forms for " +
                            std::to_string(count) + " names");
        for (std::size_t i = 0; i < count; ++i) {
            Recipe recipe{words[0][i], blocks.back().options};
            recipe.file = m_File;
            recipe.line = m_Line;
            for (std::size_t w = 1; w < words.size(); ++w) {
                const auto& word = words[w][words[w].size() == 1 ? 0 : i];
                if (!AddOption(recipe.sources.empty() ? recipe.options : recipe.sources.back().options, word))
                    recipe.sources.push_back({word, {}});
            }
            blocks.back().recipes.push_back(std::move(recipe));
        }
    }

    Pack& m_Pack;
    std::string m_File;
    const Style& m_Style;
    int m_Line = 0;
};

}  // namespace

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
    std::vector<fs::path> files;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(pack.content / folder, error))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    std::ranges::sort(files);
    std::vector<RecipeBlock> blocks;
    for (const auto& file : files)
        for (auto& block : RecipeReader(pack, file).blocks) blocks.push_back(std::move(block));
    return blocks;
}
