#include "maps/bake/map_art.h"

#include <algorithm>
#include <ranges>
#include <sstream>
#include <stdexcept>

#include "maps/bake/textures.h"
#include "nearest.h"
#include "pack.h"

namespace {

constexpr float photoDensity = 1.5f, drawingDensity = 2.5f;

// "oak" of "oak_3".
std::string WithoutNumber(const std::string& name) {
    const auto end = name.find_last_not_of("0123456789");
    return end != name.npos && end + 1 < name.size() && name[end] == '_' ? name.substr(0, end) : name;
}

// A source "grassland:252" is a tile of a tile set.
std::string TileSetOf(const std::string& source) {
    const auto colon = source.find(':');
    return colon == source.npos ? "" : "tileset_" + source.substr(0, colon);
}

struct Tile {
    glm::ivec2 corner{0}, size{0}, anchor{0};
};

// The line "tile=252,x,y,width,height,anchorX,anchorY" of the set's definition. All zero if there is none.
Tile FindTile(const std::string& definition, int number) {
    Tile tile;
    const std::string start = "tile=" + std::to_string(number) + ",";
    if (const auto found = definition.find(start); found != definition.npos) {
        std::istringstream line(definition.substr(found + start.size(), 60));
        char comma = 0;
        line >> tile.corner.x >> comma >> tile.corner.y >> comma >> tile.size.x >> comma >> tile.size.y >> comma >>
            tile.anchor.x >> comma >> tile.anchor.y;
    }
    return tile;
}

// Large things are cut into upright strips, a tile each. "216\217/218+219" joins them from left to right: the next
// one's anchor is further down (\), further up (/) or level (+).
Picture JoinTiles(const Picture& sheet, const std::string& definition, const std::string& tiles) {
    std::vector<std::pair<Tile, glm::ivec2>> strips;
    glm::ivec2 anchor(0), min(0), max(0);
    std::istringstream text(tiles);
    char slope = '+';
    for (int number = 0; text >> number; text >> slope) {
        const Tile tile = FindTile(definition, number);
        if (tile.size.x <= 0) return {};
        const int along = max.x + tile.anchor.x - anchor.x;
        anchor += glm::ivec2(along, slope == '+' ? 0 : slope == '/' ? -along / 2 : along / 2);
        strips.emplace_back(tile, anchor - tile.anchor);
        min = strips.size() == 1 ? strips[0].second : glm::min(min, strips.back().second);
        max = glm::max(max, strips.back().second + tile.size);
    }
    Picture joined(glm::max(max - min, 1));
    for (const auto& [tile, corner] : strips) {
        const Picture strip = sheet.Part(tile.corner, tile.size);
        for (int y = 0; y < tile.size.y; ++y)
            std::ranges::copy(strip.Row(y), joined.Row(corner.y - min.y + y).begin() + corner.x - min.x);
    }
    return joined;
}

// The art sets paint a half-transparent black shadow beside their things, and a halo around flames. Ours come from the
// map's light. What touches the thing itself stays: it is its smooth outline.
Picture WithoutShadow(const Picture& picture, float darkest, float faintest) {
    constexpr float solid = 0.92f;
    const FloatImage image = ToImage(picture);
    const auto isOutline = [&](glm::ivec2 at) {
        return std::ranges::any_of(std::array<glm::ivec2, 4>{{{-1, 0}, {1, 0}, {0, -1}, {0, 1}}},
                                   [&](glm::ivec2 way) { return image.Clamped(at + way).a >= solid; });
    };
    return ToPicture(FloatImage::Of(image.Size(), [&](glm::ivec2 at) {
        const glm::vec4 color = image[at];
        const bool isDark = std::max({color.r, color.g, color.b}) < darkest * color.a;
        const bool isShadow = color.a < faintest || (color.a < solid && isDark && !isOutline(at));
        return isShadow ? glm::vec4(0) : color;
    }));
}

void Brighten(const Picture& picture, const PropOptions& options) {
    const glm::vec3 gain = Rgb(options.tint) * 2.0f * options.light;
    picture.Recolor([&](Color& color) {
        const glm::vec3 bright = glm::pow(Rgb(color), glm::vec3(options.gamma)) * gain;
        color = {bright.r, bright.g, bright.b, color.a};
    });
}

// Frames keep their places relative to one another.
void TrimTogether(std::vector<Picture>& frames) {
    glm::ivec2 min(1 << 20), max(0);
    for (const Picture& frame : frames) {
        glm::ivec2 corner;
        const glm::ivec2 size = frame.Trimmed(&corner).Size();
        min = glm::min(min, corner);
        max = glm::max(max, corner + size);
    }
    for (Picture& frame : frames) frame = frame.Part(min - 1, max - min + 2);
}

}  // namespace

MapArt::MapArt(Pack& pack) : m_Library(pack.content), m_Illustrator(pack) {
    for (const RecipeBlock& block : ReadRecipes(pack, "maps"))
        for (const Recipe& recipe : block.recipes) {
            PropOptions options;
            std::string fault = Bind(recipe.options, options);
            if (fault.empty()) fault = Fault(recipe, options);
            PropKind& kind = m_Props.try_emplace(WithoutNumber(recipe.name), options).first->second;
            if (fault.empty())
                kind.pictures.push_back(recipe);
            else
                pack.Error(recipe.file, block.LineOf(fault, recipe), fault);
        }
}

std::string MapArt::Fault(const Recipe& recipe, const PropOptions& options) const {
    if (options.canvas != glm::vec2(0)) return m_Illustrator.Fault(recipe);
    if (recipe.sources.size() != 1 || !recipe.sources[0].options.empty())
        return "a prop without a canvas has one source, and its options come before that";
    const std::string tileSet = TileSetOf(recipe.sources[0].name);
    if (tileSet.empty()) return m_Illustrator.Fault(recipe);
    return m_Library.Find("tilesetdefs/" + tileSet + ".txt") ? "" : "there is no " + tileSet;
}

const PropKind* MapArt::FindProp(std::string_view name) const {
    const auto found = m_Props.find(name);
    return found == m_Props.end() ? nullptr : &found->second;
}

std::string MapArt::NearestProp(std::string_view name) const { return NearestName(name, m_Props | std::views::keys); }

std::string MapArt::StampOfProp(std::string_view name) const {
    std::string stamp;
    const PropKind& kind = *FindProp(name);
    for (const Recipe& recipe : kind.pictures)
        stamp += TileSetOf(recipe.sources[0].name).empty() ? m_Illustrator.Stamp(recipe) : recipe.Text();
    return stamp;
}

Picture MapArt::Load(const std::string& source) const {
    const std::string tileSet = TileSetOf(source);
    const auto file = m_Library.Find(tileSet.empty() ? source : "images/tilesets/" + tileSet + ".png");
    Picture picture;
    if (file && tileSet.empty()) {
        picture = Picture::Load(*file);
    } else if (file) {
        Picture& whole = m_TileSets[tileSet];
        if (!whole) whole = Picture::Load(*file);
        if (whole)
            picture = JoinTiles(whole, ReadWhole(*m_Library.Find("tilesetdefs/" + tileSet + ".txt")),
                                source.substr(source.find(':') + 1));
    }
    if (!picture) throw std::runtime_error(source + " cannot be read");
    return picture;
}

Picture MapArt::Prepare(const Recipe& recipe, const PropOptions& options) const {
    if (options.canvas != glm::vec2(0)) return m_Illustrator.Paint(recipe, options.canvas * drawingDensity);
    const std::string& source = recipe.sources[0].name;
    Picture picture = Load(source);
    if (options.look != PropLook::flat)
        picture = WithoutShadow(picture, TileSetOf(source).empty() ? 0.16f : 0.055f,
                                options.look == PropLook::shining ? 0.43f : 0.1f);
    Brighten(picture, options);
    return picture;
}

const std::vector<PropPicture>& MapArt::PicturesOf(const std::string& prop) const {
    const std::scoped_lock lock(m_Lock);
    if (const auto known = m_Pictures.find(prop); known != m_Pictures.end()) return known->second;

    const auto& [options, recipes] = *FindProp(prop);
    std::vector<Picture> pictures;
    for (const Recipe& recipe : recipes) {
        try {
            pictures.push_back(Prepare(recipe, options));
        } catch (const std::runtime_error& problem) {  // is reported for the map that is baked
            throw std::runtime_error(fmt::format("{}:{}: {}", recipe.file, recipe.line, problem.what()));
        }
        if (options.animated) continue;
        const Picture trimmed = pictures.back().Trimmed();
        pictures.back() = trimmed.Part(glm::ivec2(-1), trimmed.Size() + 2);
    }
    if (options.animated) TrimTogether(pictures);

    const bool isDrawing = options.canvas != glm::vec2(0);
    const float density = isDrawing ? drawingDensity : options.IsSprite() ? photoDensity : 1;
    std::vector<PropPicture> prepared;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        if (density == photoDensity) pictures[i] = pictures[i].Scaled(glm::vec2(pictures[i].Size()) * density + 0.5f);
        prepared.push_back({recipes[i].name, ToImage(pictures[i]), density});
    }
    return m_Pictures[prop] = std::move(prepared);
}

std::vector<std::string> MapArt::FilesOf(const std::string& tiles) const {
    if (tiles == "boulders") return ExpandNames("images/scenery/{rock2,rock3,rock3,rock4,rock4,slab1}.png");
    const std::string stem = "images/terrain/" + tiles;
    std::vector<std::string> files = m_Library.Series(stem);
    std::erase_if(
        files, [&](const std::string& file) { return file[file.find_first_not_of("0123456789", stem.size())] != '.'; });
    return files;
}

bool MapArt::HasTiles(const std::string& tiles) const { return !FilesOf(tiles).empty(); }

const Grid<glm::vec3>& MapArt::TextureOf(const std::string& tiles) const {
    const std::scoped_lock lock(m_Lock);
    if (const auto known = m_Textures.find(tiles); known != m_Textures.end()) return known->second;

    const bool isRock = tiles == "boulders";
    std::vector<FloatImage> variants;
    for (const std::string& file : FilesOf(tiles)) {
        const Picture picture = Load(file);
        variants.push_back(ToImage(isRock ? WithoutShadow(picture, 0.16f, 0.1f).Trimmed() : picture));
    }
    const auto lay = isRock ? HeapBoulders : tiles.starts_with("interior/") ? LayHexagons : BlendHexagons;
    return m_Textures[tiles] = RelativeToMean(lay(variants));
}
