#include "media/art.h"

#include <algorithm>
#include <fmt/core.h>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <iterator>
#include <memory>
#include <ranges>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/base/on_all_cores.h"
#include "engine/base/text/json.h"
#include "media/illustrator.h"
#include "media/sheet.h"
#include "nearest.h"
#include "pack.h"
#include "tables/csv.h"
#include "tables/icons.h"

namespace fs = std::filesystem;

namespace {

// Of a picture on a sheet or by itself; a block's options hold for all its lines.
struct PictureOptions {
    glm::vec2 size{64};    // units
    float density = 1.5f;  // pixels a unit
    int quality = 100;     // of the page
    int page = 1024;       // its side, in pixels: one is decoded as a whole when something of it is first drawn
    glm::vec4 border{0};   // of a nine-slice frame: left, bottom, right, top
    std::string icon;      // of a figure, in the system atlas

    glm::ivec2 Pixels() const { return size * density + 0.5f; }
    std::string Fault() const {
        constexpr int mostPixels = 4000;  // a side: every device has textures of 4096
        const glm::ivec2 pixels = Pixels();
        if (std::min(pixels.x, pixels.y) < 1 || std::max(pixels.x, pixels.y) > mostPixels)
            return fmt::format("at density={} this has {} x {} pixels, but a side can have 1 to {}", density, pixels.x,
                               pixels.y, mostPixels);
        if (border.x + border.z > size.x || border.y + border.w > size.y) return "the border is wider than the picture";
        return {};
    }
    void Fields(auto& f) {
        f("size", size, Range{1, 10000});
        f("density", density, Range{0.01f, 100});
        f("quality", quality, Range{0, 100});
        f("page", page, Range{1, 4096});
        f("border", border, Range{0, 1000});
        f("icon", icon);
    }
};

struct Job {
    Recipe recipe;
    PictureOptions options;
};
using Jobs = std::vector<Job>;

class ArtCompiler {
public:
    explicit ArtCompiler(Pack& pack) : m_Pack(pack), m_Illustrator(std::make_shared<Illustrator>(pack)) {}

    void Compile() {
        std::map<std::pair<std::string, std::string>, Jobs> sheets;  // blocks of one name make one sheet
        for (auto& block : ReadRecipes(m_Pack, "art")) {
            if (block.kind == "icons") NumberIcons(block);
            if (block.kind == "formations") DrawFormations(block);
            Jobs jobs = Check(block);
            if (block.kind == "sheet" || block.kind == "icons" || block.kind == "formations") {
                auto& sheet = sheets[{block.package, block.name}];
                std::ranges::move(jobs, std::back_inserter(sheet));
            } else if (block.kind == "figures") {
                for (auto& job : jobs) {
                    MakeFigure(block.package, job);
                    if (job.options.icon.empty()) continue;
                    job.recipe.name = job.options.icon;
                    sheets[{"atlas_image", "system"}].push_back(std::move(job));
                }
            } else if (block.kind == "pictures") {
                for (auto& job : jobs) MakePicture(block.package, std::move(job));
            } else {
                m_Pack.Error(block.file, block.line, "unknown kind " + block.kind);
            }
        }
        for (const auto& [word, sprite] : m_Icons)
            if (!m_DrawnIcons.empty() && !m_DrawnIcons.contains(word))
                m_Pack.Error("content/tables/icons.txt", 1, "no recipe draws " + word);
        for (auto& [name, jobs] : sheets) MakeSheet(name.first, name.second, jobs);
    }

private:
    // Their recipes name icons by what they show; sprites carry their number.
    void NumberIcons(RecipeBlock& block) {
        if (m_Icons.empty()) m_Icons = ReadIcons(m_Pack);
        for (auto& recipe : block.recipes) {
            const auto icon = m_Icons.find(recipe.name);
            if (icon == m_Icons.end())
                m_Pack.Error(recipe.file, recipe.line,
                             "no icon is called " + recipe.name + "; the nearest is " +
                                 NearestName(recipe.name, m_Icons | std::views::keys));
            else if (!m_DrawnIcons.insert(std::exchange(recipe.name, icon->second)).second)
                m_Pack.Error(recipe.file, recipe.line, icon->first + " is drawn twice");
        }
    }

    // One picture for each row of the table: the block's only recipe with the cells that are taken in another colour.
    void DrawFormations(RecipeBlock& block) {
        const auto csv = Csv::Read(m_Pack.content / "tables/Formation.csv");
        if (!csv || block.recipes.size() != 1 || block.recipes[0].sources.empty())
            return m_Pack.Error(block.file, block.line, "expected one recipe and content/tables/Formation.csv");
        const Recipe pattern = std::exchange(block.recipes, {})[0];
        const auto told = pattern.sources[0].options.find("colors");
        const std::string colors = told == pattern.sources[0].options.end() ? "" : told->second;
        const std::string free = colors.substr(0, colors.find('/')), taken = colors.substr(colors.rfind('/') + 1);
        for (const auto& row : csv->rows) {
            const auto *name = csv->Cell(row, "IconName"), *places = csv->Cell(row, "FormationPos");
            if (!name || !places) continue;
            Recipe recipe = pattern;
            recipe.name = *name;
            auto& cells = recipe.sources[0].options["colors"] = "";
            for (const auto member : SplitWords(*places)) cells += (member == "0" ? free : taken) + "/";
            block.recipes.push_back(std::move(recipe));
        }
    }

    Jobs Check(const RecipeBlock& block) {
        Jobs jobs;
        for (const auto& recipe : block.recipes) {
            PictureOptions options;
            std::string fault = Bind(recipe.options, options);
            if (fault.empty()) fault = options.Fault();
            if (fault.empty()) fault = m_Illustrator->Fault(recipe);
            Provide(block, recipe.name, options);  // also a faulty one, whose users would be reported with it
            if (fault.empty())
                jobs.push_back({recipe, options});
            else
                m_Pack.Error(recipe.file, block.LineOf(fault, recipe), fault);
        }
        return jobs;
    }

    void Provide(const RecipeBlock& block, const std::string& name, const PictureOptions& options) {
        m_Pack.Provide(block.AssetOf(name));
        if (!options.icon.empty()) m_Pack.Provide("atlas_image/" + options.icon);
    }

    void MakePicture(const std::string& package, Job job) {
        m_Pack.Make(package, "picture " + m_Illustrator->Stamp(job.recipe), job.recipe.file, job.recipe.line,
                    [illustrator = m_Illustrator, job] {
                        const auto picture = illustrator->Paint(job.recipe, job.options.Pixels());
                        return Pack::Assets{{job.recipe.name + ".webp", picture.ToWebp(job.options.quality)}};
                    });
    }

    void MakeFigure(const std::string& package, const Job& job) {
        const auto& recipe = job.recipe;
        const auto isFigure = [](const Recipe::Source& source) { return source.name.find('.') == std::string::npos; };
        const auto figure = std::ranges::find_if(recipe.sources, isFigure);
        if (figure == recipe.sources.end())
            return m_Pack.Error(recipe.file, recipe.line, recipe.name + " has no figure");
        m_Pack.Make(package, "figure " + m_Illustrator->Stamp(recipe), recipe.file, recipe.line,
                    [illustrator = m_Illustrator, recipe, figure = *figure, options = job.options] {
                        SheetMaker sheet(recipe.name + "_figure", options.quality);
                        for (const auto& motion : motions)
                            sheet.AddState(motion, illustrator->PaintMotion(recipe, figure, motion), options.density);
                        return sheet.Finish();
                    });
    }

    // Each recipe file makes a part with pages of its own: what a screen shows together is loaded together, and a
    // change draws only its part again.
    void MakeSheet(const std::string& package, const std::string& name, const Jobs& jobs) {
        std::map<std::string, Jobs> parts;
        for (const auto& job : jobs) parts[fs::path(job.recipe.file).stem()].push_back(job);
        SheetFile whole;
        for (auto& [file, part] : parts) {
            whole.parts.push_back(name + "." + file);
            MakePart(package, whole.parts.back(), std::move(part));
        }
        m_Pack.Add(package, name + ".sheet", Json::Write(whole));
    }

    void MakePart(const std::string& package, const std::string& name, Jobs jobs) {
        std::string stamp = "sheet " + name + "\n";
        for (const auto& job : jobs) stamp += m_Illustrator->Stamp(job.recipe);
        const std::string file = jobs.front().recipe.file;
        const int line = jobs.front().recipe.line;
        m_Pack.Make(package, stamp, file, line, [illustrator = m_Illustrator, name, jobs = std::move(jobs)] {
            SheetMaker sheet(name, jobs.front().options.quality, jobs.front().options.page);
            std::vector<Picture> pictures(jobs.size());
            ForEachOnAllCores(jobs.size(), [&](std::size_t i) {
                try {
                    pictures[i] = illustrator->Paint(jobs[i].recipe, jobs[i].options.Pixels());
                } catch (const std::runtime_error& problem) {
                    throw ContentError{{{jobs[i].recipe.line, problem.what()}}};
                }
            });
            for (std::size_t i = 0; i < jobs.size(); ++i)
                sheet.Add(jobs[i].recipe.name, pictures[i], jobs[i].options.density, jobs[i].options.border);
            return sheet.Finish();
        });
    }

    Pack& m_Pack;
    std::shared_ptr<Illustrator> m_Illustrator;
    std::map<std::string, std::string, std::less<>> m_Icons;  // sprite by word
    std::set<std::string> m_DrawnIcons;
};

}  // namespace

void CompileArt(Pack& pack) { ArtCompiler(pack).Compile(); }
