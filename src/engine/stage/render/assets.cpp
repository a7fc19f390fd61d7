#include "engine/stage/render/assets.h"

#include <algorithm>
#include <webp/decode.h>

#include "engine/base/storage/package.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"
#include "engine/stage/render/texture.h"

namespace {

const std::uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const std::uint8_t*>(text.data()); }

glm::vec4 Vec4(const std::array<float, 4>& v) { return {v[0], v[1], v[2], v[3]}; }

SpritePtr MakeSprite(const SheetFile::Piece& piece, const SheetFile::Page& page, std::shared_ptr<Texture> texture) {
    const glm::vec2 pageSize(page.size[0], page.size[1]), corner(piece.rect[0], piece.rect[1]);
    Sprite sprite;
    sprite.name = piece.name;
    sprite.page = std::move(texture);
    sprite.uvMin = corner / pageSize;
    sprite.uvMax = (corner + glm::vec2(piece.rect[2], piece.rect[3])) / pageSize;
    sprite.size = {piece.size[0], piece.size[1]};
    sprite.trim = Vec4(piece.trim);
    sprite.border = Vec4(piece.border);
    return std::make_shared<const Sprite>(std::move(sprite));
}

// Empty, or what makes the record unusable: it may come from a download.
std::string Fault(const SheetFile& file) {
    for (const auto& page : file.pages)
        if (page.size[0] < 1 || page.size[1] < 1) return "a page without a size";
    for (const auto& piece : file.pieces)
        if (piece.page < 0 || piece.page >= static_cast<int>(file.pages.size())) return piece.name + " lies on no page";
    for (const auto& state : file.states) {
        const auto isPiece = [&](int i) { return i >= 0 && i < static_cast<int>(file.pieces.size()); };
        if (state.frames.size() != state.times.size() || !std::ranges::all_of(state.frames, isPiece))
            return "state " + state.name + " has wrong frames";
    }
    return {};
}

std::shared_ptr<Texture> MakePage(const Package& package, const std::string& asset, glm::ivec2 size) {
    return std::make_shared<Texture>(size, Texture::Kind::Color, [read = package.ReadLater(asset)] {
        auto pixels = DecodePicture(read());
        return pixels ? std::move(pixels->rgba) : std::vector<std::uint8_t>();
    });
}

}  // namespace

std::optional<Pixels> DecodePicture(std::string_view webp) {
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config) || WebPGetFeatures(Bytes(webp), webp.size(), &config.input) != VP8_STATUS_OK)
        return std::nullopt;
    Pixels pixels;
    pixels.size = {config.input.width, config.input.height};
    pixels.rgba.resize(static_cast<std::size_t>(pixels.size.x) * pixels.size.y * 4);
    config.output.colorspace = MODE_rgbA;
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.rgba.data(), pixels.size.x * 4, pixels.rgba.size()};
    if (WebPDecode(Bytes(webp), webp.size(), &config) != VP8_STATUS_OK) return std::nullopt;
    return pixels;
}

std::optional<glm::ivec2> PictureSize(std::string_view webp) {
    glm::ivec2 size;
    if (!WebPGetInfo(Bytes(webp), webp.size(), &size.x, &size.y)) return std::nullopt;
    return size;
}

SpritePtr Sheet::Find(std::string_view name) const {
    const auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : found->second;
}

const Sheet::State* Sheet::FindState(std::string_view name) const {
    const auto found = std::ranges::find(states, name, &State::name);
    return found == states.end() ? nullptr : &*found;
}

namespace {

std::function<SheetPtr(std::string_view)> g_SheetSource;

}  // namespace

void SetSheetSource(std::function<SheetPtr(std::string_view)> source) { g_SheetSource = std::move(source); }

SheetPtr FindSheet(std::string_view name) { return g_SheetSource ? g_SheetSource(name) : nullptr; }

bool FromText(std::string_view text, SheetPtr& sheet) {
    sheet = FindSheet(text);
    if (!sheet && !text.empty()) Log::Error("There is no sheet of pictures \"{}\"", text);
    return true;
}

std::optional<Sheet> LoadSheet(const Package& package, std::string_view name) {
    const auto fail = [&](std::string_view why) {
        Log::Error("Sheet {} in package {}: {}", name, package.Name(), why);
        return std::nullopt;
    };
    const auto text = package.Read(std::string(name) + ".sheet");
    if (!text) return fail("missing");
    SheetFile file;
    if (const auto problem = Json::Read(*text, file); !problem.empty()) return fail(problem);
    if (const auto fault = Fault(file); !fault.empty()) return fail(fault);

    std::vector<std::shared_ptr<Texture>> pages;
    for (const auto& page : file.pages) {
        if (!package.Has(page.asset)) return fail(page.asset + " is missing");
        pages.push_back(MakePage(package, page.asset, {page.size[0], page.size[1]}));
    }
    std::vector<SpritePtr> pieces;
    for (const auto& piece : file.pieces)
        pieces.push_back(MakeSprite(piece, file.pages[piece.page], pages[piece.page]));
    Sheet sheet;
    for (const auto& sprite : pieces) sheet.sprites.emplace(sprite->name, sprite);
    for (auto& state : file.states) {
        auto& made = sheet.states.emplace_back(Sheet::State{state.name, state.loops, {}, std::move(state.times)});
        for (const int frame : state.frames) made.frames.push_back(pieces[frame]);
    }
    for (const auto& part : file.parts) {
        // Its longer name keeps a sheet from being part of itself.
        auto loaded = part.starts_with(std::string(name) + ".") ? LoadSheet(package, part) : std::nullopt;
        if (!loaded) return fail("part " + part + " is missing");
        sheet.sprites.merge(loaded->sprites);
    }
    return sheet;
}

SpritePtr LoadPicture(const Package& package, std::string_view name) {
    const std::string asset = std::string(name) + ".webp";
    const auto size = PictureSize(package.Read(asset).value_or(""));
    if (!size) {
        Log::Error("Picture {} in package {} is missing or damaged", name, package.Name());
        return nullptr;
    }
    Sprite sprite;
    sprite.name = name;
    sprite.size = *size;
    sprite.page = MakePage(package, asset, *size);
    return std::make_shared<const Sprite>(std::move(sprite));
}
