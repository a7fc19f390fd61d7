#include "media/illustrator.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vec4.hpp>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "drawings.h"
#include "media/pulls.h"
#include "pack.h"
#include "texts.h"

namespace {

enum class Fit { inside, cover, stretch };
ENUM_NAMES(Fit, "inside", "cover", "stretch")

// Lighten lets a painting on black shine on what is below it; mask keeps only what it covers.
enum class Blend { over, lighten, add, mask };
ENUM_NAMES(Blend, "over", "lighten", "add", "mask")
constexpr cairo_operator_t operators[] = {CAIRO_OPERATOR_OVER, CAIRO_OPERATOR_LIGHTEN, CAIRO_OPERATOR_ADD,
                                          CAIRO_OPERATOR_DEST_IN};

}  // namespace

// How one source is placed in the picture. Lengths are shares of the picture, y goes up.
struct Illustrator::SourceOptions {
    Fit fit = Fit::inside;
    glm::vec2 size{1}, at{0};
    float turn = 0;  // degrees, against the clock
    bool flip = false, trim = true;
    glm::vec4 crop{0, 0, 1, 1};  // shares of the source from its top left: x, y, width, height
    Color tint{1, 1, 1, 0};      // grey turned into this colour, as far as its alpha says
    float light = 1, saturation = 1, alpha = 1;
    Color rim{0, 0, 0, 0};  // a soft outline
    Blend blend = Blend::over;
    std::string colors, text;  // $1/$2/... and $text in a drawing
    Color team{1, 1, 1, 0};    // in place of the pink in which the art set leaves a figure's badges
    std::string pull;          // see Pulled
    bool worn = false;         // part of the recipe's figure, placed on the figure's canvas; not part of its icon

    void Fields(auto& f) {
        f("fit", fit);
        f("size", size, Range{0.001f, 10});
        f("at", at, Range{-5, 5});
        f("turn", turn, Range{-360, 360});
        f("flip", flip);
        f("trim", trim);
        f("crop", crop, Range{0, 1});
        f("tint", tint);
        f("light", light, Range{0, 10});
        f("saturation", saturation, Range{0, 10});
        f("alpha", alpha, Range{0, 1});
        f("rim", rim);
        f("blend", blend);
        f("colors", colors);
        f("text", text);
        f("team", team);
        f("pull", pull);
        f("worn", worn);
    }
};

namespace {

float Brightness(const Color& c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; }

bool IsTeamPink(const Color& c) {
    const float strength = c.r - c.g, blue = c.b - c.g;
    return strength > 0.1f && blue > strength * 0.3f && blue < strength * 0.85f;
}

void Recolor(const Picture& picture, const Illustrator::SourceOptions& options) {
    const Color &tint = options.tint, &team = options.team;
    const float strength = tint.a, tintLight = std::max(0.05f, Brightness(tint));
    picture.Recolor([&](Color& color) {
        // The art set's figures bring a hard violet shadow; it becomes a faint grey one.
        if (team.a > 0 && color.a > 0.55f && color.a < 0.65f && color.g < 0.02f && color.b > 0.15f)
            color = {0, 0, 0, 0.4f};
        else if (team.a > 0 && IsTeamPink(color)) {
            const float white = color.g, strength = color.r - color.g;
            color = {white + strength * team.r, white + strength * team.g, white + strength * team.b, color.a};
        }
        const float grey = Brightness(color);
        // The tint's own brightness counts half, so that shadows and lights of the source stay.
        const auto change = [&](float value, float toward) {
            value = grey + (value - grey) * options.saturation;
            const float tinted = grey * toward * (0.5f + 0.5f / tintLight);
            return glm::mix(value, tinted, strength) * options.light;
        };
        color = {change(color.r, tint.r), change(color.g, tint.g), change(color.b, tint.b), color.a * options.alpha};
    });
}

glm::vec2 FittedSize(glm::vec2 source, glm::vec2 room, Fit fit) {
    if (fit == Fit::stretch) return room;
    const glm::vec2 ratio = room / source;
    return source * (fit == Fit::cover ? std::max(ratio.x, ratio.y) : std::min(ratio.x, ratio.y));
}

void PaintSurface(cairo_t* context, const Picture& source, glm::vec2 size) {
    cairo_save(context);
    cairo_scale(context, size.x / static_cast<float>(source.Size().x), size.y / static_cast<float>(source.Size().y));
    cairo_set_source_surface(context, source.Surface(), -source.Size().x / 2.0, -source.Size().y / 2.0);
    cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_BEST);
    cairo_paint(context);
    cairo_restore(context);
}

void PaintRim(cairo_t* context, const Picture& source, glm::vec2 size, const Color& color) {
    Picture shade = source.Part({0, 0}, source.Size());
    shade.Recolor([&](Color& pixel) { pixel = {color.r, color.g, color.b, pixel.a * color.a}; });
    const double width = 0.02 * std::max(size.x, size.y);
    for (int i = 0; i < 8; ++i) {
        const double angle = i * std::numbers::pi / 4;
        cairo_save(context);
        cairo_translate(context, width * std::cos(angle), width * std::sin(angle));
        PaintSurface(context, shade, size);
        cairo_restore(context);
    }
}

Picture Cut(const Picture& picture, const Illustrator::SourceOptions& options) {
    const glm::vec2 whole(picture.Size());
    if (options.crop != glm::vec4(0, 0, 1, 1))
        return picture.Part(glm::vec2(options.crop) * whole, glm::vec2(options.crop.z, options.crop.w) * whole);
    return options.trim ? picture.Trimmed() : picture;
}

bool IsWorn(const Recipe::Source& source) {
    Illustrator::SourceOptions options;
    return Bind(source.options, options).empty() && options.worn;
}

// "symbols.svg#fire" names one part of a drawing.
std::pair<std::string, std::string> NameAndPart(const std::string& source) {
    const auto mark = std::min(source.find('#'), source.size());
    return {source.substr(0, mark), source.substr(std::min(mark + 1, source.size()))};
}

}  // namespace

Illustrator::Illustrator(const Pack& pack)
    : m_Library(pack.content), m_Style(pack.style), m_StyleStamp(Pack::StampOf(pack.content / "ui/style.xml")) {}

std::string Illustrator::Fault(const Recipe& recipe) const {
    for (const auto& source : recipe.sources) {
        SourceOptions options;
        if (const auto problem = Bind(source.options, options); !problem.empty()) return source.name + ": " + problem;
        const auto [name, part] = NameAndPart(FileOf(source.name));
        const auto file = m_Library.Find(name);
        if (!file) return "no source " + name + "; the nearest is " + m_Library.Nearest(name);
        if (!part.empty() && ReadWhole(*file).find("id=\"" + part + "\"") == std::string::npos)
            return name + " has no part " + part;
    }
    return {};
}

std::string Illustrator::Stamp(const Recipe& recipe) const {
    std::string stamp = recipe.Text();
    const auto isDrawing = [](const Recipe::Source& source) { return source.name.find(".svg") != std::string::npos; };
    if (std::ranges::any_of(recipe.sources, isDrawing)) stamp += m_StyleStamp;
    for (const auto& source : recipe.sources)
        stamp += Pack::StampOf(*m_Library.Find(NameAndPart(FileOf(source.name)).first));
    return stamp;
}

Picture Illustrator::Paint(const Recipe& recipe, glm::ivec2 size) const {
    Picture canvas(size);
    for (const auto& source : recipe.sources)
        if (!IsWorn(source)) PaintSource(source, canvas);
    if (!recipe.sources.empty() && canvas.IsEmpty()) throw std::runtime_error(recipe.name + " shows nothing");
    return canvas;
}

void Illustrator::PaintSource(const Recipe::Source& source, Picture& canvas) const {
    SourceOptions options;
    if (!Bind(source.options, options).empty()) return;
    const glm::vec2 canvasSize(canvas.Size()), room = canvasSize * options.size;
    const auto [name, part] = NameAndPart(FileOf(source.name));
    Picture picture;
    if (name.ends_with(".svg")) {
        picture = Draw(name, options, room, part);
    } else {
        picture = Prepare(name, options);
        if (name != source.name) picture = picture.Doubled();
    }

    const std::unique_ptr<cairo_t, decltype([](cairo_t* c) { cairo_destroy(c); })> context(
        cairo_create(canvas.Surface()));
    const glm::vec2 place = canvasSize * (glm::vec2(0.5f) + options.at * glm::vec2(1, -1));
    const glm::vec2 fitted = FittedSize(picture.Size(), room, options.fit);
    cairo_translate(context.get(), place.x, place.y);
    cairo_rotate(context.get(), -options.turn * std::numbers::pi / 180);
    if (options.flip) cairo_scale(context.get(), -1, 1);
    if (options.rim.a > 0) PaintRim(context.get(), picture, fitted, options.rim);
    cairo_set_operator(context.get(), operators[static_cast<int>(options.blend)]);
    PaintSurface(context.get(), picture, fitted);
}

Picture Illustrator::Draw(const std::string& name, const SourceOptions& options, glm::vec2 room,
                          const std::string& part) const {
    try {
        Picture picture = Picture::FromSvg(FillIn(ReadWhole(*m_Library.Find(name)), options), room, part);
        Recolor(picture, options);
        return picture;
    } catch (const std::runtime_error& problem) {
        throw std::runtime_error(name + ": " + problem.what());
    }
}

std::string Illustrator::FileOf(const std::string& source) const {
    return source.find('.') == std::string::npos ? FigureAtRest(m_Library, source) : source;
}

Picture Illustrator::Prepare(const std::string& name, const SourceOptions& options) const {
    Picture picture = Picture::Load(*m_Library.Find(name));
    if (!picture) throw std::runtime_error(name + " cannot be read");
    if (!options.pull.empty()) picture = Pulled(picture, options.pull);
    if (!picture) throw std::runtime_error("pull=" + options.pull + " cannot be read");
    Picture part = Cut(picture, options);
    Recolor(part, options);
    return part;
}

std::vector<Picture> Illustrator::PaintMotion(const Recipe& recipe, const Recipe::Source& figure,
                                              const Motion& motion) const {
    SourceOptions options;
    if (!Bind(figure.options, options).empty()) return {};
    options.trim = false;  // all pictures of a figure share their baseline
    std::vector<Picture> pictures;
    for (const auto& file : FigureFrames(m_Library, figure.name, motion)) {
        const Picture picture = Prepare(file, options).Doubled();
        pictures.push_back(picture.Part((picture.Size() - figureCanvas) / 2, glm::ivec2(figureCanvas)));
        for (const auto& source : recipe.sources)
            if (IsWorn(source)) PaintSource(source, pictures.back());
    }
    return pictures;
}

std::string Illustrator::FillIn(const std::string& svg, const SourceOptions& options) const {
    const std::string drawing = WithoutXmlComments(svg);
    // Some programs leave out what they cannot read when they save a drawing.
    if (!options.text.empty() && drawing.find("$text") == drawing.npos) throw std::runtime_error("has no $text");
    if (!options.colors.empty() && drawing.find("$1") == drawing.npos)
        throw std::runtime_error("has no $1 for the recipe's colours");
    Style style = m_Style;
    style.Set("text", options.text);
    std::istringstream colors(options.colors);
    int number = 0;
    for (std::string color; std::getline(colors, color, '/');) style.Set(std::to_string(++number), color);
    std::string filled = style.Fill(drawing);
    if (const auto name = UnknownName(filled); !name.empty()) throw std::runtime_error("has no value for " + name);
    if (const auto problems = DrawingProblems(filled); !problems.empty())
        throw std::runtime_error(problems.front().text);
    return filled;
}
