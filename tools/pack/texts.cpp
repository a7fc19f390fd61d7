#include "texts.h"

#include <algorithm>
#include <cctype>
#include <fmt/core.h>
#include <functional>
#include <glib.h>
#include <pugixml.hpp>
#include <set>

#include "drawings.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/text_values.h"
#include "engine/stage/text/font.h"
#include "pack.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view lost = "??";  // a program writes one for each letter that its encoding lacks

// For players, or beside those that are.
bool HasTexts(const fs::path& file) {
    constexpr std::string_view kinds[] = {".csv", ".txt", ".xml", ".cast", ".part"};
    return std::ranges::count(kinds, file.extension().string()) > 0;
}

bool HasJapanese(std::string_view text) {
    while (!text.empty()) {
        const char32_t letter = TakeLetter(text);
        if (letter == U'・') continue;  // a dot that other languages use as well
        if ((letter >= U'ぁ' && letter <= U'ヿ') || (letter >= U'一' && letter <= U'鿿')) return true;
    }
    return false;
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

// "{A}" and the like, which the game fills in.
std::set<std::string_view> MarksIn(std::string_view text) {
    std::set<std::string_view> marks;
    for (auto open = text.find('{'); open != text.npos; open = text.find('{', open + 1))
        marks.insert(text.substr(open, text.find('}', open) - open));
    return marks;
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

void Blank(std::string& text, std::size_t from, std::size_t to) {
    const auto begin = text.begin();
    std::replace_if(
        begin + static_cast<std::ptrdiff_t>(from), begin + static_cast<std::ptrdiff_t>(std::min(to, text.size())),
        [](char letter) { return letter != '\n'; }, ' ');
}

// A # begins a comment where a word could begin, but not within quotes.
std::string WithoutLineComments(std::string text) {
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n')
            isQuoted = false;
        else if (text[i] == '\\' && isQuoted)
            ++i;
        else if (text[i] == '"')
            isQuoted = !isQuoted;
        else if (text[i] == '#' && !isQuoted && (i == 0 || std::isspace(static_cast<unsigned char>(text[i - 1]))))
            Blank(text, i, text.find('\n', i));
    }
    return text;
}

// What players may see of a file: comments may say anything.
std::string ShownPart(const fs::path& file, const std::string& text) {
    if (file.extension() == ".csv") return text;
    return file.extension() == ".xml" ? WithoutXmlComments(text) : WithoutLineComments(text);
}

void CheckGlyphs(Pack& pack, const std::string& file, std::string_view text) {
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t at = text.size() - rest.size();
        const char32_t letter = TakeLetter(rest);
        if (letter > 0x7f && !Font::HasGlyph(letter))
            return pack.Error(
                file, LineAt(text, at),
                fmt::format("the game's font has no \"{}\"", text.substr(at, text.size() - rest.size() - at)));
    }
}

void CheckFile(Pack& pack, const fs::path& path) {
    const std::string file = pack.Place(path), text = ReadWhole(path);
    const char* end = nullptr;
    if (!g_utf8_validate(text.data(), static_cast<gssize>(text.size()), &end))
        return pack.Error(file, LineAt(text, static_cast<std::size_t>(end - text.data())),
                          path.extension() == ".csv" ? "this is no UTF-8: save the sheet as \"CSV UTF-8\""
                                                     : "this is no UTF-8: save the file as UTF-8");
    if (path.extension() == ".svg") {
        for (const auto& [line, problem] : DrawingProblems(text)) pack.Error(file, line, problem);
        return;
    }
    if (!HasTexts(path)) return;
    const std::string shown = ShownPart(path, text);
    if (const auto at = FindLost(shown); at != shown.npos)
        pack.Error(file, LineAt(shown, at), "its Japanese letters are lost: restore the file, and save it as UTF-8");
    if (const auto at = FindMisread(shown); at != shown.npos)
        pack.Error(file, LineAt(shown, at),
                   "it was opened in another encoding: restore the file, and open it as UTF-8");
    else
        CheckGlyphs(pack, file, shown);
    if (path.extension() == ".xml") CheckTranslations(pack, file, text);
}

}  // namespace

bool AreTextsWhole(Pack& pack) {
    constexpr std::string_view others[] = {".svg", ".map", ".set", ".stage"};
    const int errors = pack.Errors();
    if (!Font::Open(GAME_FONT)) pack.Error(GAME_FONT, 0, "cannot be read");
    for (const auto& file : FilesBelow(pack.content))
        if (HasTexts(file) || std::ranges::count(others, file.extension().string()) > 0) CheckFile(pack, file);
    return pack.Errors() == errors;
}

std::string WithoutXmlComments(std::string text) {
    for (auto at = text.find("<!--"); at != text.npos; at = text.find("<!--", at))
        Blank(text, at, std::min(text.find("-->", at), text.size() - 3) + 3);
    return text;
}

int LineAt(std::string_view text, std::size_t at) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, at), '\n'));
}

std::string_view TranslationProblem(std::string_view ja, std::string_view en) {
    if (ja != en && HasJapanese(en)) return "the English text has Japanese letters: are the two exchanged?";
    if (MarksIn(ja) != MarksIn(en)) return "a mark in braces is missing in one of the languages";
    if (ja.find(lost) != ja.npos && en.find(lost) == en.npos && !HasJapanese(ja))
        return "the letters of the Japanese text are lost: save as UTF-8";
    return {};
}
