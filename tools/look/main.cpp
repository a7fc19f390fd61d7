// look PACKAGE OUT [WORD]: draws contact sheets of what a package holds, to see whether its pictures say what they
// mean: every picture with its name, every state of a figure with its frames. WORD: only sheets with it in their name.

#include <algorithm>
#include <fmt/core.h>
#include <glm/common.hpp>

#include "engine/base/storage/package.h"
#include "engine/base/text/json.h"
#include "engine/stage/render/assets.h"
#include "media/picture.h"

namespace {

constexpr glm::ivec2 cell(132, 136);
constexpr int columns = 14, mostRows = 10;

Picture Decode(const Package& package, const std::string& asset) {
    const auto pixels = DecodePicture(package.Read(asset).value_or(""));
    if (!pixels) return Picture({1, 1});
    Picture picture(pixels->size);
    const auto* from = pixels->rgba.data();
    for (int y = 0; y < pixels->size.y; ++y)
        for (auto& pixel : picture.Row(y)) {
            pixel = static_cast<std::uint32_t>(from[3] << 24 | from[0] << 16 | from[1] << 8 | from[2]);
            from += 4;
        }
    return picture;
}

// Pictures with captions, in rows; starts a new file when one is full.
class ContactSheet {
public:
    ContactSheet(std::string file) : m_File(std::move(file)) { Start(); }
    ~ContactSheet() { Save(); }

    void Add(const Picture& picture, std::string_view caption) {
        if (m_Next == columns * mostRows) {
            Save();
            Start();
        }
        const glm::ivec2 corner = glm::ivec2(m_Next % columns, m_Next / columns) * cell;
        ++m_Next;
        const glm::vec2 size(picture.Size()), room(cell.x - 12, cell.y - 26);
        const float scale = std::min({1.5f, room.x / size.x, room.y / size.y});
        Put(picture.Scaled(glm::max(glm::ivec2(size * scale), 1)), corner + glm::ivec2(6, 4));
        const auto text = fmt::format(
            R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {} 20"><text x="4" y="14" font-size="13" fill="#fff" font-family="'MigMix 1P'">{}</text></svg>)",
            cell.x, caption);
        Put(Picture::FromSvg(text, {cell.x, 20}), corner + glm::ivec2(0, cell.y - 20));
    }

private:
    void Start() {
        m_Next = 0;
        m_Picture = Picture(cell * glm::ivec2(columns, mostRows));
        for (int y = 0; y < m_Picture.Size().y; ++y) std::ranges::fill(m_Picture.Row(y), 0xFF24414Bu);
    }
    void Save() {
        if (m_Next == 0) return;
        const int rows = (m_Next + columns - 1) / columns;
        m_Picture.Part({0, 0}, {cell.x * columns, cell.y * rows}).SavePng(fmt::format("{}.{}.png", m_File, m_Page++));
    }
    void Put(const Picture& picture, glm::ivec2 corner) {
        if (!picture) return;
        for (int y = 0; y < picture.Size().y; ++y) {
            const auto from = picture.Row(y),
                       to = m_Picture.Row(corner.y + y).subspan(static_cast<std::size_t>(corner.x));
            for (std::size_t x = 0; x < from.size() && x < to.size(); ++x) {
                const std::uint32_t rest = 255 - (from[x] >> 24);
                const auto channel = [&](int shift) {
                    return std::min(255u, (from[x] >> shift & 255) + (to[x] >> shift & 255) * rest / 255) << shift;
                };
                to[x] = 0xFF000000u | channel(16) | channel(8) | channel(0);
            }
        }
    }

    std::string m_File;
    Picture m_Picture;
    int m_Next = 0, m_Page = 0;
};

void LookAtSheet(const Package& package, const std::string& asset, const std::string& out) {
    SheetFile file;
    if (const auto problem = Json::Read(package.Read(asset).value_or(""), file); !problem.empty())
        return fmt::print(stderr, "{}: {}\n", asset, problem);
    std::vector<Picture> pages;
    for (const auto& page : file.pages) pages.push_back(Decode(package, page.asset));
    const auto cut = [&](const SheetFile::Piece& piece) {
        return pages[piece.page].Part({piece.rect[0], piece.rect[1]}, {piece.rect[2], piece.rect[3]});
    };
    ContactSheet sheet(out + "/" + asset);
    for (const auto& piece : file.pieces) sheet.Add(cut(piece), piece.name);
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        fmt::print(stderr, "usage: look PACKAGE OUT [WORD]\n");
        return 2;
    }
    const auto package = Package::Open(arguments[1]);
    if (!package) return 1;
    const std::string out = arguments[2], word = count > 3 ? arguments[3] : "";
    std::filesystem::create_directories(out);
    ContactSheet pictures(out + "/" + package->Name());
    for (const auto& asset : package->Assets()) {
        if (asset.find(word) == asset.npos) continue;
        if (asset.ends_with(".sheet")) LookAtSheet(*package, asset, out);
        const bool isPage =
            std::isdigit(static_cast<unsigned char>(asset[asset.size() - 6])) && asset[asset.size() - 7] == '.';
        if (asset.ends_with(".webp") && !isPage) pictures.Add(Decode(*package, asset), asset);
    }
}
