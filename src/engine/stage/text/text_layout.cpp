#include "engine/stage/text/text_layout.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/base/text/text_values.h"
#include "engine/stage/text/font.h"

namespace {

// No line begins with one of these, and none ends with one of those.
constexpr std::u32string_view notAtStart =
    U"、。，．・：；？！ー―…‥）］｝」』】〉》〕〟’”々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％℃!?.,:;)]}%";
constexpr std::u32string_view notAtEnd = U"（［｛「『【〈《〔〝‘“([{";

bool IsBlank(char32_t letter) { return letter == U' ' || letter == U'\u3000' || letter == U'\t'; }

// Japanese characters are units of their own; Latin ones belong to their word.
bool StandsAlone(char32_t letter) {
    return letter >= 0x2e80 || (letter >= 0x2010 && letter < 0x2e80 && letter != U'’' && letter != U'‘');
}

// Written in these, a foreign word stays whole too.
bool IsKatakana(char32_t letter) { return letter >= U'ァ' && letter <= U'ー' && letter != U'・'; }

bool IsLatin(char32_t letter) { return (letter >= U'A' && letter <= U'Z') || (letter >= U'a' && letter <= U'z'); }

bool EndsSentence(char32_t letter) { return letter == U'。' || letter == U'！' || letter == U'？'; }

bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsBlank(after)) return false;  // blanks hang over the end
    if (IsBlank(before)) return true;
    if (after == U'…' && EndsSentence(before)) return true;  // the pause belongs to the next sentence
    if (!StandsAlone(before) && !StandsAlone(after)) return before == U'-' && IsLatin(after);  // not in -5
    if (IsKatakana(before) && IsKatakana(after)) return false;
    return notAtStart.find(after) == notAtStart.npos && notAtEnd.find(before) == notAtEnd.npos;
}

// Where a reader of Japanese pauses, the best end of a line. A blank follows only after ！ and ？.
bool IsPause(char32_t letter) {
    constexpr std::u32string_view pauses = U"、。！？…：」』）\u3000";
    return pauses.find(letter) != pauses.npos;
}

bool IsHiragana(char32_t letter) { return letter >= U'ぁ' && letter <= U'ゖ'; }

// Whether a permitted break is also between two phrases. Japanese has no spaces, so this is a guess: a phrase ends with
// punctuation, or with a particle or a word's ending before kanji or katakana. The list leaves out the kana that join
// compounds (売り上げ, 使い道) and the polite prefixes (お, ご).
bool IsPhraseBreak(char32_t earlier, char32_t before, char32_t after) {
    constexpr std::u32string_view punctuation = U"、。！？：…・を";
    constexpr std::u32string_view endings = U"のにはがとでもへやてただるならかばどくうすず";
    if (IsBlank(before) || (!StandsAlone(before) && !StandsAlone(after))) return true;
    if (notAtEnd.find(after) != notAtEnd.npos) return true;
    if (before == U'は' && StandsAlone(earlier) && !IsHiragana(earlier)) return true;  // 四人は|ついていく
    if (before == U'」' || before == U'』' || before == U'）') return !IsHiragana(after);
    return punctuation.find(before) != punctuation.npos || (endings.find(before) != endings.npos && !IsHiragana(after));
}

enum class Breaks { Anywhere, BetweenPhrases, AtPauses };

class Writer {
public:
    Writer(TextLayout& layout, const TextStyle& style, Breaks breaks)
        : m_Layout(layout), m_Style(style), m_Breaks(breaks), m_Sizes{style.size * style.scale} {}

    void Write(std::string_view text) {
        while (!text.empty()) {
            if (m_Style.tags && text[0] == '<' && ReadTag(text)) continue;
            const char32_t letter = TakeLetter(text);
            m_Units += letter > 0xffff ? 2 : 1;
            if (letter == U'\n')
                EndLine(m_Layout.glyphs.size());
            else if (letter != U'\r')
                Add(letter);
        }
        EndLine(m_Layout.glyphs.size());
    }

private:
    void Add(char32_t code) {
        const float size = m_Sizes.back(), advance = Font::Advance(code) * size;
        auto& letters = m_Layout.glyphs;
        if (letters.size() > m_LineStart && MayBreakBetween(letters.back().code, code) && !AfterOpeningPause()) {
            m_Break = letters.size();
            const char32_t earlier = m_Break > 1 ? letters[m_Break - 2].code : U' ', last = letters.back().code;
            if (m_Breaks == Breaks::Anywhere || IsPhraseBreak(earlier, last, code)) {
                m_GoodBreak = m_Break;
                constexpr float leastLine = 0.3f;  // of the width
                if (m_Breaks == Breaks::AtPauses && IsPause(last) && m_Pen > m_Style.width * leastLine)
                    m_Pause = m_Break;
            }
        }
        if (m_Style.width > 0 && !IsBlank(code) && m_Pen + advance > m_Style.width + 0.01f &&
            letters.size() > m_LineStart)
            Wrap();
        letters.push_back({code, m_Pen, size, m_Units, m_Colors.empty() ? -1 : m_Colors.back()});
        m_Pen += advance;
        m_Unwrapped += advance;
        if (!IsBlank(code)) m_Inked = m_Pen, m_Layout.widest = std::max(m_Layout.widest, m_Unwrapped);
    }

    // Whether the last letters are a pause before a sentence (そうか。……古い話だ。), which no line break may cut off.
    bool AfterOpeningPause() const {
        const auto& letters = m_Layout.glyphs;
        std::size_t pause = letters.size();
        while (pause > m_LineStart && letters[pause - 1].code == U'…') --pause;
        if (pause == letters.size()) return false;
        return pause == m_LineStart || IsBlank(letters[pause - 1].code) || EndsSentence(letters[pause - 1].code);
    }

    // The line ends at the last good place, or else at the last permitted one, or within a word that is longer than a
    // line.
    void Wrap() {
        auto& letters = m_Layout.glyphs;
        const std::size_t permitted = m_Break > m_LineStart ? m_Break : letters.size();
        const std::size_t phrase = m_GoodBreak > m_LineStart ? m_GoodBreak : permitted;
        const std::size_t next = m_Pause > m_LineStart ? m_Pause : phrase;
        if (m_GoodBreak <= m_LineStart) ++m_Layout.splitPhrases;
        if (m_Break <= m_LineStart) ++m_Layout.splitWords;
        const float start = next < letters.size() ? letters[next].x : m_Pen;
        const float pen = m_Pen - start;
        m_Inked = 0;
        for (std::size_t i = m_LineStart; i < next; ++i)
            if (!IsBlank(letters[i].code)) m_Inked = letters[i].x + Font::Advance(letters[i].code) * letters[i].size;
        const float unwrapped = m_Unwrapped;
        EndLine(next, true);
        for (std::size_t i = next; i < letters.size(); ++i) letters[i].x -= start;
        m_Pen = m_Inked = pen;
        m_Unwrapped = unwrapped;
    }

    void EndLine(std::size_t end, bool wraps = false) {
        float size = end > m_LineStart ? 0 : m_Sizes.back();
        for (std::size_t i = m_LineStart; i < end; ++i) size = std::max(size, m_Layout.glyphs[i].size);
        m_Layout.lines.push_back({end, m_Inked, size, wraps});
        m_LineStart = end;
        m_Pen = m_Inked = m_Unwrapped = 0;
    }

    // False for what is no tag: it is shown as written.
    bool ReadTag(std::string_view& text) {
        const auto end = text.find('>');
        if (end == text.npos) return false;
        const std::string_view tag = text.substr(1, end - 1);
        if (Color color; tag.starts_with("color=") && FromText(tag.substr(6), color)) {
            m_Colors.push_back(static_cast<int>(m_Layout.colors.size()));
            m_Layout.colors.push_back(color);
        } else if (float size = 0; tag.starts_with("size=") && FromText(tag.substr(5), size) && size > 0) {
            m_Sizes.push_back(size * m_Style.scale);
        } else if (tag == "/color" && !m_Colors.empty()) {
            m_Colors.pop_back();
        } else if (tag == "/size" && m_Sizes.size() > 1) {
            m_Sizes.pop_back();
        } else {
            return false;
        }
        m_Units += static_cast<int>(end) + 1;
        text.remove_prefix(end + 1);
        return true;
    }

    TextLayout& m_Layout;
    const TextStyle& m_Style;
    Breaks m_Breaks;
    std::vector<float> m_Sizes;
    std::vector<int> m_Colors;
    std::size_t m_LineStart = 0;
    std::size_t m_Break = 0;      // the letter before which the line may end
    std::size_t m_GoodBreak = 0;  // the same between phrases
    std::size_t m_Pause = 0;      // the same at a pause
    float m_Pen = 0, m_Inked = 0, m_Unwrapped = 0;
    int m_Units = 0;
};

}  // namespace

float TextLayout::Height() const {
    float height = 0;
    for (const Line& line : lines) height += line.size * Font::lineHeight;
    return height;
}

namespace {

TextLayout LayOutAt(float width, std::string_view text, TextStyle style, Breaks breaks) {
    style.width = width;
    TextLayout layout;
    layout.glyphs.reserve(text.size());
    Writer(layout, style, breaks).Write(text);
    return layout;
}

// How badly the lines are broken: whether a paragraph's last line is a leftover, which is short or a single word below
// a line of several; then the number of Japanese lines that end within a clause.
std::pair<bool, int> Flaws(const TextLayout& layout, float width) {
    const auto blanks = [&layout](std::size_t from, std::size_t to) {
        const std::span letters = std::span(layout.glyphs).subspan(from, to - from);
        return std::ranges::count_if(letters, IsBlank, &TextLayout::Glyph::code);
    };
    std::pair<bool, int> flaws{false, 0};
    std::size_t start = 0;
    for (std::size_t i = 1; i < layout.lines.size(); ++i) {
        const TextLayout::Line &before = layout.lines[i - 1], &line = layout.lines[i];
        const std::size_t begin = std::exchange(start, before.end);
        if (!before.wraps) continue;
        const bool isOneWord = blanks(begin, before.end) > 2 && blanks(before.end, line.end) == 0;
        flaws.first |= !line.wraps && (isOneWord || line.width < width / 4);
        const char32_t last = layout.glyphs[before.end - 1].code;
        flaws.second += StandsAlone(last) && !IsPause(last);
    }
    return flaws;
}

// Narrower lines may break at better places. They must not need a further line, nor split a further word or phrase.
TextLayout Narrowed(TextLayout layout, std::string_view text, const TextStyle& style, Breaks breaks) {
    auto flaws = Flaws(layout, style.width);
    const bool prefersNarrow = style.even || flaws.first;
    if (!prefersNarrow && flaws.second == 0) return layout;
    const TextLayout widest = layout;
    const float step = style.size * style.scale / 2;
    for (float width = style.width - step; width > 0; width -= step) {
        TextLayout narrower = LayOutAt(width, text, style, breaks);
        if (narrower.lines.size() > widest.lines.size() || narrower.splitWords > widest.splitWords ||
            narrower.splitPhrases > widest.splitPhrases)
            break;
        const auto narrowerFlaws = Flaws(narrower, style.width);
        if (narrowerFlaws < flaws || (prefersNarrow && narrowerFlaws == flaws)) {
            layout = std::move(narrower);
            flaws = narrowerFlaws;
        }
    }
    return layout;
}

}  // namespace

TextLayout LayOut(std::string_view text, const TextStyle& style) {
    TextLayout layout = LayOutAt(style.width, text, style, Breaks::Anywhere);
    if (style.width <= 0 || layout.widest <= style.width) return layout;
    // Phrases, and then clauses, stay whole unless that takes further lines for which there is no room.
    const auto hasRoom = [&](const TextLayout& other) {
        return other.lines.size() <= layout.lines.size() || other.Height() <= style.height;
    };
    TextLayout phrased = LayOutAt(style.width, text, style, Breaks::BetweenPhrases);
    if (!hasRoom(phrased)) return Narrowed(std::move(layout), text, style, Breaks::Anywhere);
    layout = std::move(phrased);
    TextLayout paused = LayOutAt(style.width, text, style, Breaks::AtPauses);
    if (hasRoom(paused) && Flaws(paused, style.width) < Flaws(layout, style.width))
        return Narrowed(std::move(paused), text, style, Breaks::AtPauses);
    return Narrowed(std::move(layout), text, style, Breaks::BetweenPhrases);
}
