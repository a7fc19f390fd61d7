#include "media/picture.h"

#include <algorithm>
#include <gdk-pixbuf/gdk-pixbuf.h>
#include <glm/common.hpp>
#include <librsvg/rsvg.h>
#include <stdexcept>
#include <vector>
#include <webp/encode.h>

#include "engine/base/text/text_values.h"

namespace {

template <class T>
using Owned = std::unique_ptr<T, decltype([](T* object) { g_object_unref(object); })>;
using Context = std::unique_ptr<cairo_t, decltype([](cairo_t* context) { cairo_destroy(context); })>;

std::uint32_t Premultiply(const guchar* pixel, bool hasAlpha) {
    const std::uint32_t alpha = hasAlpha ? pixel[3] : 255;
    const auto channel = [&](int i) { return (pixel[i] * alpha + 127) / 255; };
    return alpha << 24 | channel(0) << 16 | channel(1) << 8 | channel(2);
}

[[noreturn]] void Throw(GError* error) {
    const std::runtime_error problem{std::string(Trim(error->message))};
    g_error_free(error);
    throw problem;
}

// Where the whole drawing must be so that its part fills the area.
void FitPart(RsvgHandle* handle, const char* id, RsvgRectangle& area) {
    RsvgRectangle drawn;
    GError* error = nullptr;
    if (!rsvg_handle_get_geometry_for_layer(handle, id, &area, &drawn, nullptr, &error)) Throw(error);
    const double scale = std::min(area.width / drawn.width, area.height / drawn.height);
    area = {area.width / 2 - (drawn.x + drawn.width / 2) * scale,
            area.height / 2 - (drawn.y + drawn.height / 2) * scale, area.width * scale, area.height * scale};
}

std::uint32_t Straight(std::uint32_t pixel) {
    const auto alpha = pixel >> 24;
    if (alpha == 0 || alpha == 255) return alpha ? pixel : 0;
    const auto channel = [&](int shift) {
        return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

Picture::Picture(glm::ivec2 size)
    : m_Surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size.x, size.y), cairo_surface_destroy) {}

Picture Picture::Load(const std::filesystem::path& file) {
    const Owned<GdkPixbuf> source(gdk_pixbuf_new_from_file(file.c_str(), nullptr));
    if (!source) return {};
    Picture picture({gdk_pixbuf_get_width(source.get()), gdk_pixbuf_get_height(source.get())});
    const bool hasAlpha = gdk_pixbuf_get_has_alpha(source.get());
    for (int y = 0; y < picture.Size().y; ++y) {
        const guchar* from = gdk_pixbuf_read_pixels(source.get()) + y * gdk_pixbuf_get_rowstride(source.get());
        for (auto& pixel : picture.Row(y)) {
            pixel = Premultiply(from, hasAlpha);
            from += gdk_pixbuf_get_n_channels(source.get());
        }
    }
    return picture;
}

Picture Picture::FromSvg(std::string_view svg, glm::vec2 size, std::string_view part) {
    const auto* bytes = reinterpret_cast<const guint8*>(svg.data());
    GError* error = nullptr;
    const Owned<RsvgHandle> handle(rsvg_handle_new_from_data(bytes, svg.size(), &error));
    if (!handle) Throw(error);
    Picture picture(glm::max(glm::ivec2(size + 0.5f), 1));
    const Context context(cairo_create(picture.Surface()));
    RsvgRectangle area{0, 0, size.x, size.y};
    const std::string id = "#" + std::string(part);
    if (!part.empty()) FitPart(handle.get(), id.c_str(), area);
    if (!rsvg_handle_render_layer(handle.get(), context.get(), part.empty() ? nullptr : id.c_str(), &area, &error))
        Throw(error);
    return picture;
}

glm::ivec2 Picture::Size() const {
    return {cairo_image_surface_get_width(Surface()), cairo_image_surface_get_height(Surface())};
}

bool Picture::IsEmpty() const {
    for (int y = 0; y < Size().y; ++y)
        if (std::ranges::any_of(Row(y), [](std::uint32_t pixel) { return pixel >> 24 > 0; })) return false;
    return true;
}

std::span<std::uint32_t> Picture::Row(int y) const {
    cairo_surface_mark_dirty(Surface());  // the caller may write
    auto* row = cairo_image_surface_get_data(Surface()) + y * cairo_image_surface_get_stride(Surface());
    return {reinterpret_cast<std::uint32_t*>(row), static_cast<std::size_t>(Size().x)};
}

Picture Picture::Part(glm::ivec2 corner, glm::ivec2 size) const {
    Picture part(size);
    const Context context(cairo_create(part.Surface()));
    cairo_set_source_surface(context.get(), Surface(), -corner.x, -corner.y);
    cairo_paint(context.get());
    return part;
}

Picture Picture::Trimmed(glm::ivec2* corner) const {
    glm::ivec2 least = Size(), most(0);
    for (int y = 0; y < Size().y; ++y) {
        const auto row = Row(y);
        for (int x = 0; x < Size().x; ++x)
            if (row[x] >> 24 > 4) least = {std::min(least.x, x), std::min(least.y, y)}, most = {std::max(most.x, x), y};
    }
    if (most.x < least.x) least = most = glm::ivec2(0);
    if (corner) *corner = least;
    return Part(least, most - least + 1);
}

Picture Picture::Scaled(glm::ivec2 size) const {
    Picture scaled(size);
    const Context context(cairo_create(scaled.Surface()));
    cairo_scale(context.get(), static_cast<double>(size.x) / Size().x, static_cast<double>(size.y) / Size().y);
    cairo_set_source_surface(context.get(), Surface(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(context.get()), CAIRO_FILTER_BEST);
    cairo_pattern_set_extend(cairo_get_source(context.get()), CAIRO_EXTEND_PAD);
    cairo_paint(context.get());
    return scaled;
}

// Each pixel becomes four. A corner takes the colour of the two neighbours at it when those are equal and the others
// differ.
Picture Picture::Doubled() const {
    const glm::ivec2 size = Size();
    Picture doubled(size * 2);
    for (int y = 0; y < size.y; ++y) {
        const auto above = Row(std::max(y - 1, 0)), here = Row(y), below = Row(std::min(y + 1, size.y - 1));
        const auto top = doubled.Row(y * 2), bottom = doubled.Row(y * 2 + 1);
        for (int x = 0; x < size.x; ++x) {
            const auto up = above[x], down = below[x], center = here[x];
            const auto left = here[std::max(x - 1, 0)], right = here[std::min(x + 1, size.x - 1)];
            const bool isEdge = up != down && left != right;
            top[x * 2] = isEdge && left == up ? left : center;
            top[x * 2 + 1] = isEdge && up == right ? right : center;
            bottom[x * 2] = isEdge && left == down ? left : center;
            bottom[x * 2 + 1] = isEdge && down == right ? right : center;
        }
    }
    return doubled;
}

std::string Picture::ToWebp(int quality) const {
    WebPConfig config;
    WebPConfigPreset(&config, WEBP_PRESET_PICTURE, static_cast<float>(quality));
    config.method = 3;
    if (quality >= 100) WebPConfigLosslessPreset(&config, 1);
    WebPPicture picture;
    WebPPictureInit(&picture);
    picture.use_argb = 1;
    picture.width = Size().x;
    picture.height = Size().y;
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &writer;
    std::string bytes;
    if (WebPPictureAlloc(&picture)) {
        for (int y = 0; y < Size().y; ++y)
            std::ranges::transform(Row(y), picture.argb + y * picture.argb_stride, Straight);
        if (WebPEncode(&config, &picture)) bytes.assign(reinterpret_cast<const char*>(writer.mem), writer.size);
    }
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&writer);
    if (bytes.empty()) throw std::runtime_error("is too large for a picture");
    return bytes;
}

bool Picture::SavePng(const std::filesystem::path& file) const {
    return cairo_surface_write_to_png(Surface(), file.c_str()) == CAIRO_STATUS_SUCCESS;
}
