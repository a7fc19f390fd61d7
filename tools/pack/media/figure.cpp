#include "media/figure.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <optional>
#include <span>
#include <utility>

#include "media/library.h"

namespace {

constexpr std::size_t mostPictures = 8;  // of a motion; longer series are thinned out

struct Word {
    std::string_view word, motion;
};
// Later motions win: "melee-defend" shows how somebody is hurt.
constexpr Word words[] = {
    {"stand", "wait"},
    {"standing", "wait"},
    {"bob", "wait"},
    {"moving", "walk"},
    {"run", "walk"},
    {"fly", "walk"},
    {"flying", "walk"},
    {"attack", "melee"},
    {"melee", "melee"},
    {"sword", "melee"},
    {"slash", "melee"},
    {"thrust", "melee"},
    {"dagger", "melee"},
    {"axe", "melee"},
    {"mace", "melee"},
    {"hammer", "melee"},
    {"spear", "melee"},
    {"staff", "melee"},
    {"bite", "melee"},
    {"claws", "melee"},
    {"claw", "melee"},
    {"horn", "melee"},
    {"club", "melee"},
    {"punch", "melee"},
    {"kick", "melee"},
    {"slam", "melee"},
    {"pierce", "melee"},
    {"blade", "melee"},
    {"stab", "melee"},
    {"knife", "melee"},
    {"swing", "melee"},
    {"ranged", "ranged"},
    {"bow", "ranged"},
    {"magic", "ranged"},
    {"throw", "ranged"},
    {"shoot", "ranged"},
    {"fire", "ranged"},
    {"spit", "ranged"},
    {"breath", "ranged"},
    {"missile", "ranged"},
    {"crossbow", "ranged"},
    {"sling", "ranged"},
    {"defend", "hurt"},
    {"defence", "hurt"},
    {"defense", "hurt"},
    {"die", "fall"},
    {"death", "fall"},
    {"dying", "fall"},
    {"decay", "fall"},
    {"se", ""},
    {"s", ""},
};

int Rank(std::string_view motion) {
    const auto found = std::ranges::find(motions, motion, &Motion::name);
    return static_cast<int>(found - motions.begin());
}

// What "-bow-attack-3" shows; nothing for words that belong to another figure or another side.
std::optional<std::string_view> MotionOf(std::string_view rest) {
    std::string_view motion = "wait";
    while (!rest.empty()) {
        const auto isLetter = [](unsigned char c) { return std::isalpha(c) != 0; };
        const auto begin = std::ranges::find_if(rest, isLetter);
        const auto end = std::find_if_not(begin, rest.end(), isLetter);
        const std::string_view word(begin, end);
        if (rest.front() == '+') return std::nullopt;  // a woman or another colour: a figure of its own
        rest = std::string_view(end, rest.end());
        if (word.empty()) break;
        const auto* known = std::ranges::find(words, word, &Word::word);
        if (known == std::end(words)) return std::nullopt;
        if (!known->motion.empty() && Rank(known->motion) > Rank(motion)) motion = known->motion;
    }
    return motion;
}

// "wolf-attack-12.png" into its series and its place there.
std::pair<std::string, int> SeriesAndNumber(std::string_view file) {
    file.remove_suffix(4);
    const auto digits = file.find_last_not_of("0123456789") + 1;
    const auto number = file.substr(digits);
    return {std::string(file.substr(0, digits)), number.empty() ? 0 : std::stoi(std::string(number))};
}

}  // namespace

std::string FigureAtRest(const Library& library, const std::string& stem) {
    if (library.Find(stem + ".png")) return stem + ".png";
    return stem + "-1.png";
}

std::vector<std::string> FigureFrames(const Library& library, const std::string& stem, const Motion& motion) {
    std::map<std::string, std::map<int, std::string>> all;
    for (const auto& file : library.Series(stem)) {
        const auto rest = std::string_view(file).substr(stem.size(), file.size() - stem.size() - 4);
        if (MotionOf(rest) != motion.name) continue;
        const auto [series, number] = SeriesAndNumber(file);
        all[series][number] = file;
    }
    std::vector<std::string> frames;
    for (const auto& [series, files] : all) {
        if (files.size() <= frames.size()) continue;
        frames.clear();
        for (const auto& [number, file] : files) frames.push_back(file);
    }
    if (frames.empty() && motion.name == "wait") frames.push_back(FigureAtRest(library, stem));
    if (frames.size() <= mostPictures) return frames;
    std::vector<std::string> chosen;
    for (std::size_t i = 0; i < mostPictures; ++i) chosen.push_back(frames[i * frames.size() / mostPictures]);
    return chosen;
}
