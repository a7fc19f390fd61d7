#include "maps/set_statements.h"

#include <map>

#include "maps/bake/decoration_rules.h"
#include "maps/bake/map_art.h"

namespace {

const std::map<std::string_view, Material MapSet::*> materials{
    {"floor", &MapSet::floor}, {"patches", &MapSet::patches}, {"verge", &MapSet::verge}, {"path", &MapSet::path},
    {"shore", &MapSet::shore}, {"rock", &MapSet::rock},       {"moss", &MapSet::moss},   {"plaster", &MapSet::plaster}};

void ReadMaterial(const Statement& statement, const MapArt& art, Material& material) {
    statement.Fill(material);
    if (statement.words.size() < 2) return;
    material.tiles = statement.words[1] == "none" ? "" : statement.words[1];
    if (!material.tiles.empty() && !art.HasTiles(material.tiles))
        throw StatementError("there are no pictures images/terrain/" + material.tiles + "*.png");
}

void ReadScatter(const Statement& statement, const MapArt& art, std::vector<Scatter>& scatters) {
    if (statement.Word<std::string>(1) == "none") return scatters.clear();
    Scatter scatter{{statement.words.begin() + 1, statement.words.end()}};
    statement.Fill(scatter);
    for (const std::string& prop : scatter.props) ExpectProp(art, prop);
    if (scatter.every < 0.3f) throw StatementError("every= must be at least 0.3");
    if (!scatter.rule.empty() && !FindTransformRule(scatter.rule.insert(0, "TransformRule_")))
        throw StatementError("there is no " + scatter.rule);
    if (!scatter.select.empty() && !FindSelectionRule(scatter.select.insert(0, "SelectionRule_")))
        throw StatementError("there is no " + scatter.select);
    scatters.push_back(std::move(scatter));
}

}  // namespace

bool ApplyToSet(const Statement& statement, const MapArt& art, MapSet& set) {
    const std::string& keyword = statement.words[0];
    if (const auto material = materials.find(keyword); material != materials.end())
        ReadMaterial(statement, art, set.*material->second);
    else if (keyword == "walls")
        statement.Fill(set.walls);
    else if (keyword == "depths")
        statement.Fill(set.depths);
    else if (keyword == "normal" || keyword == "hard")
        statement.Fill(set.light[keyword == "hard"]);
    else if (keyword == "scatter")
        ReadScatter(statement, art, set.scatters);
    else
        return false;
    return true;
}

void ExpectProp(const MapArt& art, const std::string& name) {
    if (!art.FindProp(name))
        throw StatementError("there is no prop " + name + "; the nearest is " + art.NearestProp(name));
}
