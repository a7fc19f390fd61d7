#pragma once

#include "engine/base/fields.h"
#include "engine/stage/graphic.h"
#include "engine/base/language.h"

#include <memory>
#include <string>
#include <string_view>

class TextLayout;

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Align, "topleft", "top", "topright", "left", "center", "right", "bottomleft", "bottom", "bottomright")

// A text, Japanese or Latin. It remembers what it says in both languages and follows a switch by itself.
class Label final : public Graphic {
public:
    Label();
    ~Label() override;

    void SetText(std::string text);  // the same in every language; forgets the earlier pair
    void SetNumber(int number);
    void SetTexts(std::string japanese, std::string english, std::string suffix = {});
    const std::string& Text() const;  // what it says now, in the current language

    // Shows only the first so many UTF-16 code units; the rest keeps its place, so that words never jump while a text
    // is typed. It lasts until it is set again, whatever is written meanwhile. -1: everything.
    void ShowFirst(int units) { m_ShownUnits = units; }

    // Right in the statement after a change, in canvas units.
    float PreferredWidth() const;   // of the longest line, nothing wrapped
    float PreferredHeight() const;  // of all lines, wrapped at the width that the label has

    float size = 18;    // of the letters, in canvas units
    Gradient gradient;  // over each line, multiplied with the colour
    float outline = 0;  // its width in canvas units, 0 for none
    Color outlineColor{0, 0, 0, 1};
    Align align = Align::Left;
    bool wraps = false;    // lines end at the rectangle's width; otherwise only at a line break
    bool shrinks = false;  // smaller letters, down to the half, rather than a text beyond its rectangle
    bool tags = true;      // <color=#rrggbb>, <size=20>; off for what players have written

    void Draw(Painter& painter, const Rect& area) override;

    void Fields(auto& f) {
        Graphic::Fields(f);
        f("text", m_Japanese);
        f("english", m_English);
        f("size", size);
        f("gradient", gradient);
        f("outline", outline);
        f("outlineColor", outlineColor);
        f("align", align);
        f("wraps", wraps);
        f("shrinks", shrinks);
        f("tags", tags);
    }

private:
    const TextLayout& Layout(float width) const;

    std::string m_Japanese, m_English;  // the second empty where both are the same
    std::string m_Suffix;
    int m_ShownUnits = -1;
};
