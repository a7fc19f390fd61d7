#pragma once

#include <cairo.h>
#include <cstdint>
#include <filesystem>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/stage/render/color.h"

// A picture in work: premultiplied pixels that cairo draws on. Copies share them.
class Picture {
public:
    Picture() = default;  // none
    explicit Picture(glm::ivec2 size);
    static Picture Load(const std::filesystem::path& file);  // PNG, JPEG; none when unreadable
    // Fitted into the size; of a named part that alone. Throws what is wrong with the drawing.
    static Picture FromSvg(std::string_view svg, glm::vec2 size, std::string_view part = {});
    explicit operator bool() const { return m_Surface != nullptr; }

    glm::ivec2 Size() const;
    bool IsEmpty() const;                       // nothing on it is visible
    std::span<std::uint32_t> Row(int y) const;  // 0xAARRGGBB
    cairo_surface_t* Surface() const { return m_Surface.get(); }

    Picture Part(glm::ivec2 corner, glm::ivec2 size) const;
    // The smallest part that holds everything visible; `corner` gets its place. At least one pixel.
    Picture Trimmed(glm::ivec2* corner = nullptr) const;
    Picture Scaled(glm::ivec2 size) const;
    Picture Doubled() const;  // for pictures set pixel by pixel: slanting edges stay lines

    // Changes every visible pixel's colour (straight, 0 to 1).
    template <class Change>
    void Recolor(Change change) const;

    std::string ToWebp(int quality) const;  // 100: without loss
    bool SavePng(const std::filesystem::path& file) const;

private:
    std::shared_ptr<cairo_surface_t> m_Surface;
};

template <class Change>
void Picture::Recolor(Change change) const {
    const auto byte = [](float value) {
        return static_cast<std::uint32_t>(value < 0 ? 0 : value > 1 ? 255 : value * 255 + 0.5f);
    };
    for (int y = 0; y < Size().y; ++y)
        for (auto& pixel : Row(y)) {
            const auto alpha = pixel >> 24;
            if (alpha == 0) continue;
            const auto channel = [&](int shift) {
                return static_cast<float>(pixel >> shift & 255) / static_cast<float>(alpha);
            };
            Color color{channel(16), channel(8), channel(0), static_cast<float>(alpha) / 255};
            change(color);
            const auto premultiplied = [&](float value) { return byte((value > 1 ? 1 : value) * color.a); };
            pixel = byte(color.a) << 24 | premultiplied(color.r) << 16 | premultiplied(color.g) << 8 |
                    premultiplied(color.b);
        }
}
