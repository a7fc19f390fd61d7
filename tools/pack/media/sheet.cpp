#include "media/sheet.h"

#include "engine/base/json.h"

#include <algorithm>
#include <bit>

#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

namespace {

constexpr int largestPage = 1024;
// Each picture's edge pixels are repeated around it, so that a scaled neighbour never shines in.
constexpr int edge = 1, gap = 1;

int PowerOfTwo(int length) { return static_cast<int>(std::bit_ceil(static_cast<unsigned>(length))); }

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

int SheetMaker::Add(const std::string& name, const Picture& picture, float density, glm::vec4 border) {
    const bool isFrame = border != glm::vec4(0);  // is stretched, so it keeps its margins
    glm::ivec2 corner(0);
    const Picture part = isFrame ? picture : picture.Trimmed(&corner);
    const glm::ivec2 whole = picture.Size(), size = part.Size(), rest = whole - corner - size;
    const auto units = [&](int pixels) { return static_cast<float>(pixels) / density; };
    SheetFile::Piece piece{name};
    piece.rect = {0, 0, size.x, size.y};
    piece.size = {units(whole.x), units(whole.y)};
    piece.trim = {units(corner.x), units(rest.y), units(rest.x), units(corner.y)};
    piece.border = {border.x, border.y, border.z, border.w};
    m_File.pieces.push_back(std::move(piece));
    m_Pictures.push_back(part);
    return static_cast<int>(m_Pictures.size()) - 1;
}

Pack::Assets SheetMaker::Finish() {
    PlaceAll();
    Pack::Assets assets;
    for (int i = 0; i < static_cast<int>(m_File.pages.size()); ++i) {
        auto& page = m_File.pages[static_cast<std::size_t>(i)];
        page.asset = m_Name + "." + std::to_string(i) + ".webp";
        assets[page.asset] = DrawPage(i, {page.size[0], page.size[1]}).ToWebp(m_Quality);
    }
    assets[m_Name + ".sheet"] = Json::Write(m_File);
    return assets;
}

void SheetMaker::PlaceAll() {
    constexpr int around = 2 * edge + gap;
    std::vector<stbrp_rect> waiting;
    for (std::size_t i = 0; i < m_Pictures.size(); ++i) {
        const glm::ivec2 size = m_Pictures[i].Size() + around;
        waiting.push_back({static_cast<int>(i), size.x, size.y, 0, 0, 0});
    }
    while (!waiting.empty()) {
        int side = largestPage;
        for (const auto& rect : waiting) side = std::max({side, PowerOfTwo(rect.w), PowerOfTwo(rect.h)});
        stbrp_context context;
        std::vector<stbrp_node> nodes(static_cast<std::size_t>(side));
        stbrp_init_target(&context, side, side, nodes.data(), side);
        stbrp_pack_rects(&context, waiting.data(), static_cast<int>(waiting.size()));
        glm::ivec2 used(1);
        for (const auto& rect : waiting) {
            if (!rect.was_packed) continue;
            auto& piece = m_File.pieces[static_cast<std::size_t>(rect.id)];
            piece.page = static_cast<int>(m_File.pages.size());
            piece.rect[0] = rect.x + edge;
            piece.rect[1] = rect.y + edge;
            used = {std::max(used.x, rect.x + rect.w), std::max(used.y, rect.y + rect.h)};
        }
        m_File.pages.push_back({"", {PowerOfTwo(used.x), PowerOfTwo(used.y)}});
        std::erase_if(waiting, [](const auto& rect) { return rect.was_packed != 0; });
    }
}

Picture SheetMaker::DrawPage(int page, glm::ivec2 size) const {
    Picture drawn(size);
    for (std::size_t i = 0; i < m_Pictures.size(); ++i)
        if (const auto& piece = m_File.pieces[i]; piece.page == page)
            CopyWithEdge(m_Pictures[i], drawn, {piece.rect[0], piece.rect[1]});
    return drawn;
}
