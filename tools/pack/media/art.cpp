#include "media/art.h"

#include "media/illustrator.h"
#include "media/sheet.h"
#include "on_all_cores.h"
#include "pack.h"

#include <iterator>
#include <memory>

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

namespace {

// Of a picture on a sheet or by itself; a block's options hold for all its lines.
struct PictureOptions {
    glm::vec2 size{64};    // units
    float density = 1.5f;  // pixels a unit
    int quality = 100;     // of the page
    glm::vec4 border{0};   // of a nine-slice frame: left, bottom, right, top

    glm::ivec2 Pixels() const { return size * density + 0.5f; }
    void Fields(auto& f) {
        f("size", size);
        f("density", density);
        f("quality", quality);
        f("border", border);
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
        for (const auto& block : ReadRecipes(m_Pack, "art")) {
            Jobs jobs = Check(block);
            if (block.kind == "sheet") {
                auto& sheet = sheets[{block.package, block.name}];
                std::ranges::move(jobs, std::back_inserter(sheet));
            } else if (block.kind == "pictures") {
                for (auto& job : jobs) MakePicture(block.package, std::move(job));
            } else {
                m_Pack.Error(block.file, block.line, "unknown kind " + block.kind);
            }
        }
        for (auto& [name, jobs] : sheets) MakeSheet(name.first, name.second, std::move(jobs));
    }

private:
    Jobs Check(const RecipeBlock& block) {
        Jobs jobs;
        for (const auto& recipe : block.recipes) {
            PictureOptions options;
            std::string fault = Bind(recipe.options, options);
            if (fault.empty()) fault = m_Illustrator->Fault(recipe);
            if (!fault.empty()) {
                m_Pack.Error(recipe.file, recipe.line, fault);
                continue;
            }
            m_Pack.Provide(block.package + "/" + recipe.name);
            jobs.push_back({recipe, options});
        }
        return jobs;
    }

    void MakePicture(const std::string& package, Job job) {
        m_Pack.Make(package, "picture " + m_Illustrator->Stamp(job.recipe), job.recipe.file, job.recipe.line,
                    [illustrator = m_Illustrator, job] {
                        const auto picture = illustrator->Paint(job.recipe, job.options.Pixels());
                        return Pack::Assets{{job.recipe.name + ".webp", picture.ToWebp(job.options.quality)}};
                    });
    }

    void MakeSheet(const std::string& package, const std::string& name, Jobs jobs) {
        if (jobs.empty()) return;
        std::string stamp = "sheet " + name + "\n";
        for (const auto& job : jobs) stamp += m_Illustrator->Stamp(job.recipe);
        const std::string file = jobs.front().recipe.file;
        m_Pack.Make(package, stamp, file, jobs.front().recipe.line,
                    [illustrator = m_Illustrator, name, jobs = std::move(jobs)] {
                        SheetMaker sheet(name, jobs.front().options.quality);
                        std::vector<Picture> pictures(jobs.size());
                        ForEachOnAllCores(jobs.size(), [&](std::size_t i) {
                            pictures[i] = illustrator->Paint(jobs[i].recipe, jobs[i].options.Pixels());
                        });
                        for (std::size_t i = 0; i < jobs.size(); ++i)
                            sheet.Add(jobs[i].recipe.name, pictures[i], jobs[i].options.density,
                                      jobs[i].options.border);
                        return sheet.Finish();
                    });
    }

    Pack& m_Pack;
    std::shared_ptr<Illustrator> m_Illustrator;
};

}  // namespace

void CompileArt(Pack& pack) { ArtCompiler(pack).Compile(); }
