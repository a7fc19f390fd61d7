#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/stage/render/color.h"

struct TextStyle {
    float size = 18;    // canvas units
    float scale = 1;    // of all sizes, those of tags included
    float width = 0;    // lines are wrapped at it; 0: they end only at a line break
    bool even = false;  // wrapped lines of about the same width, as centred texts look best
    bool tags = true;   // <color=...> and <size=...> are read, otherwise shown as written
    float height = 0;   // room for further lines, which may be used to keep Japanese phrases whole
    bool operator==(const TextStyle&) const = default;
};

// The positions of a text's glyphs. It knows where Japanese lines may break, and needs no window.
struct TextLayout {
    struct Glyph {
        char32_t code;
        float x;  // of the pen, from the beginning of the line
        float size;
        int end;    // the text up to here, in UTF-16 code units, has shown it
        int color;  // of its tag, -1 for none
    };
    struct Line {
        std::size_t end;  // one past its last glyph
        float width;      // without the blanks that hang over its end
        float size;       // of its largest glyph
        bool wraps;       // its paragraph continues in the next line
    };

    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    std::vector<Color> colors;
    float widest = 0;      // of the lines as they would be unwrapped
    int splitWords = 0;    // line breaks inside a word that is longer than a line
    int splitPhrases = 0;  // the same for Japanese phrases
    float Height() const;
};

TextLayout LayOut(std::string_view text, const TextStyle& style);
