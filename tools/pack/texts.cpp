#include "texts.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <functional>
#include <glib.h>
#include <pugixml.hpp>

#include "engine/base/text/text_values.h"
#include "pack.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view lost = "??";  // a program writes one for each letter that its encoding lacks

bool HasJapanese(std::string_view text) {
    while (!text.empty()) {
        const char32_t letter = TakeLetter(text);
        if ((letter >= U'ぁ' && letter <= U'ヿ') || (letter >= U'一' && letter <= U'鿿')) return true;
    }
    return false;
}

int LineAt(std::string_view text, std::size_t at) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, at), '\n'));
}

// "why??" is a question.
std::size_t FindLost(std::string_view text) {
    auto at = text.find(lost);
    while (at != text.npos && at > 0 && std::isalnum(static_cast<unsigned char>(text[at - 1])))
        at = text.find(lost, text.find_first_not_of('?', at));
    return HasJapanese(text) ? text.npos : at;
}

// What kana look like in UTF-8 that was opened as Windows-1252 or Shift-JIS and saved again, and the sign for a letter
// that could not be read.
std::size_t FindMisread(std::string_view text) {
    return std::min({text.find("ãƒ"), text.find("ã‚"), text.find("繧"), text.find("\uFFFD")});
}

void CheckTranslations(Pack& pack, const std::string& file, const std::string& text) {
    struct Walker final : pugi::xml_tree_walker {
        bool for_each(pugi::xml_node& node) override {
            if (node.attribute("english")) work(node);
            return true;
        }
        std::function<void(pugi::xml_node)> work;
    } walker;
    walker.work = [&](pugi::xml_node node) {
        const auto problem = TranslationProblem(node.attribute("text").value(), node.attribute("english").value());
        if (!problem.empty()) pack.Error(file, LineAt(text, static_cast<std::size_t>(node.offset_debug())), problem);
    };
    pugi::xml_document document;
    document.load_string(text.c_str());  // what is no XML is reported where it is used
    document.traverse(walker);
}

void CheckFile(Pack& pack, const fs::path& path) {
    const std::string file = pack.Place(path), text = ReadText(path);
    const char* end = nullptr;
    if (!g_utf8_validate(text.data(), static_cast<gssize>(text.size()), &end))
        return pack.Error(file, LineAt(text, static_cast<std::size_t>(end - text.data())),
                          path.extension() == ".csv" ? "this is no UTF-8: save the sheet as \"CSV UTF-8\""
                                                     : "this is no UTF-8: save the file as UTF-8");
    if (const auto at = FindLost(text); at != text.npos)
        pack.Error(file, LineAt(text, at), "its Japanese letters are lost: restore the file, and save it as UTF-8");
    if (const auto at = FindMisread(text); at != text.npos)
        pack.Error(file, LineAt(text, at), "it was opened in another encoding: restore the file, and open it as UTF-8");
    if (path.extension() == ".xml") CheckTranslations(pack, file, text);
}

}  // namespace

bool AreTextsWhole(Pack& pack) {
    constexpr std::array<std::string_view, 5> kinds{".csv", ".txt", ".xml", ".cast", ".part"};
    const int errors = pack.Errors();
    std::vector<fs::path> files;
    std::error_code error;  // a folder that is missing has no texts
    for (const auto& entry : fs::recursive_directory_iterator(pack.content, error))
        if (std::ranges::count(kinds, entry.path().extension().string())) files.push_back(entry);
    std::ranges::sort(files);
    for (const auto& file : files) CheckFile(pack, file);
    return pack.Errors() == errors;
}

std::string_view TranslationProblem(std::string_view ja, std::string_view en) {
    if (ja != en && HasJapanese(en)) return "the English text has Japanese letters: are the two exchanged?";
    if (ja.find(lost) != ja.npos && en.find(lost) == en.npos && !HasJapanese(ja))
        return "the letters of the Japanese text are lost: save as UTF-8";
    return {};
}
