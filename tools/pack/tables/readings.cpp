#include "tables/readings.h"

#include <algorithm>
#include <fmt/core.h>
#include <sstream>

#include "engine/base/text/text_values.h"

namespace {

// A voiced or small letter sorts like its plain one.
constexpr std::string_view kana[] = {
    "あぁアァ", "いぃイィ",     "うぅウゥ",     "えぇエェ",     "おぉオォ",     "かがカガ",     "きぎキギ", "くぐクグ",
    "けげケゲ", "こごコゴ",     "さざサザ",     "しじシジ",     "すずスズ",     "せぜセゼ",     "そぞソゾ", "ただタダ",
    "ちぢチヂ", "つづっツヅッ", "てでテデ",     "とどトド",     "なナ",         "にニ",         "ぬヌ",     "ねネ",
    "のノ",     "はばぱハバパ", "ひびぴヒビピ", "ふぶぷフブプ", "へべぺヘベペ", "ほぼぽホボポ", "まマ",     "みミ",
    "むム",     "めメ",         "もモ",         "やゃヤャ",     "ゆゅユュ",     "よょヨョ",     "らラ",     "りリ",
    "るル",     "れレ",         "ろロ",         "わワ",         "をヲ",         "んン"};
constexpr std::string_view unsounded = "ー・";

}  // namespace

Readings::Readings(Pack& pack) : m_Pack(pack) {
    std::istringstream stream(ReadWhole(pack.content / m_File));
    for (std::string line; std::getline(stream, line);)
        if (const auto words = SplitWords(line); words.size() == 2 && words[0] != "#")
            m_Words.emplace(words[0], words[1]);
}

std::string Readings::KeyOf(std::string_view name) const {
    std::string key;
    for (std::string_view rest = name; !rest.empty();) {
        const std::string_view letter = SplitLetters(rest)[0];
        const auto sound = std::ranges::find_if(kana, [&](auto group) { return group.find(letter) != group.npos; });
        const auto word = std::ranges::find_if(m_Words, [&](const auto& each) { return rest.starts_with(each.first); });
        if (sound != std::end(kana)) {
            key += static_cast<char>('0' + (sound - kana));
            rest.remove_prefix(letter.size());
        } else if (word != m_Words.end()) {
            key += KeyOf(word->second);
            rest.remove_prefix(word->first.size());
        } else {
            if (unsounded.find(letter) == unsounded.npos)
                m_Pack.Error(std::string(m_File), 0,
                             fmt::format("how is \"{}\" in {} read? Add a line with its kana", letter, name));
            rest.remove_prefix(letter.size());
        }
    }
    return key;
}
