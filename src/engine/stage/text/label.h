#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/text/fields.h"
#include "engine/base/text/language.h"
#include "engine/stage/canvas/graphic.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/text/text_layout.h"

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Align, "topleft", "top", "topright", "left", "center", "right", "bottomleft", "bottom", "bottomright")

// A text, Japanese or Latin. It remembers its text in both languages and follows a language switch.
class Label final : public Graphic {
public:
    Label() { takesTouches = false; }

    void SetText(std::string text);  // the same in every language; forgets the earlier pair
    void SetNumber(int number) { SetText(std::to_string(number)); }
    void SetTexts(std::string japanese, std::string english, std::string suffix = {});
    const std::string& Text() const;  // what it says now, in the current language

    // Shows only the first so many UTF-16 code units; the rest keeps its place, so that words never jump while a text
    // is typed. It lasts until it is set again, whatever is written meanwhile. -1: everything.
    void ShowFirst(int units) { m_ShownUnits = units; }

    // Measurements in canvas units, correct immediately after a change.
    float PreferredWidth() const;   // of the longest line, nothing wrapped
    float PreferredHeight() const;  // of all lines, wrapped at the width that the label has
    glm::vec2 ShownSize();          // of the lines as they are drawn, shrunk where it shrinks

    float textSize = 18;  // the font size, in canvas units
    Gradient gradient;    // over each line, multiplied with the colour
    float outline = 0;    // its width in canvas units, 0 for none
    Color outlineColor{0, 0, 0, 1};
    Align align = Align::Left;
    bool wraps = false;    // lines end at the rectangle's width; otherwise only at a line break
    bool shrinks = false;  // reduces the font size, down to half, rather than overflow its rectangle
    bool tags = true;      // <color=#rrggbb>, <size=20>; off for what players have written

    void Draw(Painter& painter, const Rect& area) override;

    void Fields(auto& f) {
        Graphic::Fields(f);
        f("text", m_Japanese);
        f("english", m_English);
        f("textSize", textSize);
        f("gradient", gradient);
        f("outline", outline);
        f("outlineColor", outlineColor);
        f("align", align);
        f("wraps", wraps);
        f("shrinks", shrinks);
        f("tags", tags);
    }

private:
    // What the glyph quads depend on besides their layout.
    struct Look {
        Rect area;
        float scale = 0;  // pixels of a picture for each unit
        int shownUnits = -1;
        Align align = Align::Left;
        Color color, outlineColor;
        Gradient gradient;
        float outline = 0;
        bool operator==(const Look&) const = default;
    };
    // The scale at which a text fits its rectangle.
    struct Fit {
        TextStyle style;
        glm::vec2 room{0};
        float scale = 0;  // 0: not known
    };

    const TextLayout& Layout(float width, float scale = 1) const;
    const TextLayout& FittingLayout(glm::vec2 room);
    void BuildGlyphs(const TextLayout& layout);
    void AddGlyphs(const TextLayout& layout, float outline);

    std::string m_Japanese, m_English, m_Suffix;
    bool m_HasPair = false;  // else the first serves both languages, unless the template gave an English one too
    int m_ShownUnits = -1;

    // Computed on demand and cleared by the changes that invalidate them.
    mutable std::optional<Language> m_TextLanguage;
    mutable std::string m_Text;
    mutable TextStyle m_Style;
    mutable TextLayout m_Layout;
    mutable Fit m_Fit;
    mutable std::shared_ptr<Texture> m_Page;
    Look m_Look;
    std::vector<Painter::Glyph> m_Glyphs;
};
