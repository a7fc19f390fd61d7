#include "engine/stage/text/font.h"

#include <array>
#include <cmath>
#include <ft2build.h>
#include <memory>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace {

struct Face {
    ~Face() {
        if (stroker) FT_Stroker_Done(stroker);
        if (library) FT_Done_FreeType(library);
    }
    bool Open(const char* file) {
        return !FT_Init_FreeType(&library) && !FT_New_Face(library, file, 0, &face) &&
               !FT_Stroker_New(library, &stroker);
    }
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
};

Face& TheFace() {
    static Face face;
    return face;
}

float MeasureAdvance(char32_t letter) {
    const FT_Face face = TheFace().face;
    if (!face || FT_Load_Char(face, letter, FT_LOAD_NO_SCALE)) return 1;
    return static_cast<float>(face->glyph->metrics.horiAdvance) / face->units_per_EM;
}

FT_Fixed Fixed(float pixels) { return std::lround(pixels * 64); }

}  // namespace

bool Font::Open(const std::filesystem::path& file) { return TheFace().face || TheFace().Open(file.c_str()); }

float Font::Advance(char32_t letter) {
    using Block = std::array<float, 256>;
    static std::array<std::unique_ptr<Block>, 256> blocks;
    if (letter > 0xffff) return MeasureAdvance(letter);
    auto& block = blocks[letter >> 8];
    if (!block) {
        block = std::make_unique<Block>();
        block->fill(-1);
    }
    float& advance = (*block)[letter & 0xff];
    if (advance < 0) advance = MeasureAdvance(letter);
    return advance;
}

bool Font::HasGlyph(char32_t letter) {
    const FT_Face face = TheFace().face;
    return face && FT_Get_Char_Index(face, letter) != 0;
}

Font::Picture Font::Draw(char32_t letter, float pixels, float shift, float outline) {
    Picture picture;
    const Face& font = TheFace();
    FT_Glyph glyph;
    if (!font.face || FT_Set_Char_Size(font.face, 0, Fixed(pixels), 72, 72) ||
        FT_Load_Char(font.face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
        FT_Get_Glyph(font.face->glyph, &glyph))
        return picture;
    if (outline > 0) {
        FT_Stroker_Set(font.stroker, Fixed(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, font.stroker, false, true);
    }
    FT_Vector origin{Fixed(shift), 0};
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture.size = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows)};
        picture.corner = {drawn->left, drawn->top - picture.size.y};
        for (int row = 0; row < picture.size.y; ++row) {
            const auto* from = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
            picture.alpha.insert(picture.alpha.end(), from, from + picture.size.x);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}
