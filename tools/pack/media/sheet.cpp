#include "media/sheet.h"

#include <algorithm>
#include <bit>
#include <fmt/core.h>
#include <glm/common.hpp>
#include <span>

#include "archive.h"
#include "engine/base/on_all_cores.h"
#include "engine/base/text/json.h"

#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

namespace {

// Each picture's edge pixels are repeated around it, so that a scaled neighbour never shines in.
constexpr int edge = 1, gap = 1;

int PowerOfTwo(int length) { return static_cast<int>(std::bit_ceil(static_cast<unsigned>(length))); }

// A multiple of 32 can be halved five times without shifting a pixel, which covers the smaller levels that are seen.
int PageLength(int used) { return (used + 31) / 32 * 32; }

void CopyWithEdge(const Picture& from, const Picture& to, glm::ivec2 corner) {
    const glm::ivec2 last = from.Size() - 1;
    for (int y = -edge; y <= last.y + edge; ++y) {
        const auto source = from.Row(std::clamp(y, 0, last.y));
        const auto target = to.Row(corner.y + y).subspan(static_cast<std::size_t>(corner.x - edge));
        target[0] = source.front();
        std::ranges::copy(source, target.begin() + edge);
        target[source.size() + edge] = source.back();
    }
}

}  // namespace

void SheetMaker::Add(const std::string& name, const Picture& picture, float density, glm::vec4 border) {
    const bool isFrame = border != glm::vec4(0);  // is stretched, so it keeps its margins
    glm::ivec2 corner(0);
    const Picture part = isFrame ? picture : picture.Trimmed(&corner);
    const glm::ivec2 whole = picture.Size(), size = part.Size(), rest = whole - corner - size;
    const auto units = [&](int pixels) { return static_cast<float>(pixels) / density; };
    SheetFile::Piece piece{name};
    piece.size = {units(whole.x), units(whole.y)};
    piece.trim = {units(corner.x), units(rest.y), units(rest.x), units(corner.y)};
    piece.border = {border.x, border.y, border.z, border.w};
    m_File.pieces.push_back(std::move(piece));
    m_PictureOf.push_back(IndexOf(part));
}

void SheetMaker::AddState(const Motion& motion, const std::vector<Picture>& pictures, float density) {
    if (pictures.empty()) return;
    SheetFile::State state{std::string(motion.name), motion.loops};
    for (const auto& picture : pictures) {
        state.frames.push_back(static_cast<int>(m_File.pieces.size()));
        state.times.push_back(1 / motion.rate);
        Add(fmt::format("{}_{}", motion.name, state.frames.size()), picture, density);
    }
    m_File.states.push_back(std::move(state));
}

std::size_t SheetMaker::IndexOf(const Picture& picture) {
    std::string pixels = std::to_string(picture.Size().x) + " ";
    for (int y = 0; y < picture.Size().y; ++y) {
        const auto row = std::as_bytes(picture.Row(y));
        pixels.append(reinterpret_cast<const char*>(row.data()), row.size());
    }
    const auto [known, isNew] = m_Known.emplace(Digest(pixels), m_Pictures.size());
    if (isNew) m_Pictures.push_back({picture});
    return known->second;
}

Pack::Assets SheetMaker::Finish() {
    PlaceAll();
    for (std::size_t i = 0; i < m_PictureOf.size(); ++i) {
        const auto& placed = m_Pictures[m_PictureOf[i]];
        const glm::ivec2 size = placed.picture.Size();
        m_File.pieces[i].page = placed.page;
        m_File.pieces[i].rect = {placed.corner.x, placed.corner.y, size.x, size.y};
    }
    std::vector<std::string> pages(m_File.pages.size());
    ForEachOnAllCores(pages.size(), [&](std::size_t i) { pages[i] = DrawPage(static_cast<int>(i)); });
    Pack::Assets assets;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        m_File.pages[i].asset = m_Name + "." + std::to_string(i) + ".webp";
        assets[m_File.pages[i].asset] = std::move(pages[i]);
    }
    assets[m_Name + ".sheet"] = Json::Write(m_File);
    return assets;
}

void SheetMaker::PlaceAll() {
    constexpr int around = 2 * edge + gap;
    std::vector<stbrp_rect> waiting;
    int side = m_PageSide;
    for (std::size_t i = 0; i < m_Pictures.size(); ++i) {
        const glm::ivec2 size = m_Pictures[i].picture.Size() + around;
        waiting.push_back({static_cast<int>(i), size.x, size.y, 0, 0, 0});
        side = std::max({side, PowerOfTwo(size.x), PowerOfTwo(size.y)});
    }
    std::vector<stbrp_node> nodes(static_cast<std::size_t>(side));
    while (!waiting.empty()) {
        stbrp_context context;
        stbrp_init_target(&context, side, side, nodes.data(), side);
        stbrp_pack_rects(&context, waiting.data(), static_cast<int>(waiting.size()));
        glm::ivec2 used(1);
        for (const auto& rect : waiting) {
            if (!rect.was_packed) continue;
            auto& placed = m_Pictures[static_cast<std::size_t>(rect.id)];
            placed.page = static_cast<int>(m_File.pages.size());
            placed.corner = glm::ivec2(rect.x, rect.y) + edge;
            used = glm::max(used, glm::ivec2(rect.x + rect.w, rect.y + rect.h));
        }
        m_File.pages.push_back({"", {PageLength(used.x), PageLength(used.y)}});
        std::erase_if(waiting, [](const auto& rect) { return rect.was_packed != 0; });
    }
}

std::string SheetMaker::DrawPage(int page) const {
    const auto size = m_File.pages[static_cast<std::size_t>(page)].size;
    const Picture drawn({size[0], size[1]});
    for (const auto& placed : m_Pictures)
        if (placed.page == page) CopyWithEdge(placed.picture, drawn, placed.corner);
    return drawn.ToWebp(m_Quality);
}
