/*
 * Turns the text of a map file, and of the sets it names, into a MapSource. Statements are handled
 * in file order and share one blueprint: the cell size must precede the ground, and the ground
 * must precede whatever is placed on it. Plans note where their letters are, and later statements
 * turn those letters into things or landmarks. A bad statement is reported with its line and
 * reading goes on; the closing checks run only if nothing failed, and any error means that no map
 * is returned.
 */
#include "maps/map_source.h"

#include <fmt/core.h>
#include <map>
#include <utility>

#include "maps/bake/map_art.h"
#include "maps/set_statements.h"
#include "pack.h"

namespace fs = std::filesystem;

namespace {

constexpr float largestMap = 90, arrivalDistance = 2;
constexpr int deepestSet = 8;                                                                  // sets that name sets
// Indexed by the value of a Compass, so the order must match that enum. Rows count southwards
// while map positions count northwards, hence the flipped y in Arrival.
constexpr std::array<glm::ivec2, 5> compassSteps{{{0, 0}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}}};  // columns, rows

bool IsSymbol(char cell) { return symbol::all.find(cell) != std::string_view::npos; }

// Names the options of a landmark for Fill, which writes through the reference straight into the
// landmark. The options of its lamp are added to the same list.
struct LandmarkOptions {
    Landmark& landmark;

    void Fields(auto& f) {
        f("size", landmark.size);
        f("up", landmark.up);
        f("flip", landmark.flip);
        f("tint", landmark.tint);
        landmark.lamp.Fields(f);
    }
};

// A jump EXIT on the map CAVE becomes POINT_CAVE_EXIT. The prefixes must agree with those that
// CheckRows searches for. Events, npcs and objects get no map name, and the remaining kinds keep
// their name as written.
std::string RowLabel(ThingKind kind, const std::string& map, const std::string& name) {
    switch (kind) {
        case ThingKind::jump:
            return "POINT_" + map + "_" + name;
        case ThingKind::enemy:
            return "ENEMY_" + map + "_" + name;
        case ThingKind::parts:
            return "PARTS_" + map + "_" + name;
        case ThingKind::chest:
            return "TREASURE_" + map + "_" + name;
        case ThingKind::event:
            return "EVENT_POINT_" + name;
        case ThingKind::npc:
            return "NPC_" + name;
        case ThingKind::object:
            return "EVENT_OBJECT_" + name;
        default:
            return name;
    }
}

class SourceReader {
public:
    SourceReader(Pack& pack, const MapArt& art, const fs::path& file) : m_Pack(pack), m_Art(art) {
        m_Source.name = file.stem();
        m_Source.file = pack.Place(file);
        // The pack may already hold errors from other files, so only an increase counts against
        // this one.
        const int errors = pack.Errors();
        ReadFile(file, 0);
        if (pack.Errors() == errors) Finish();
        m_IsGood = pack.Errors() == errors;
    }

    // Moves the source out, so it can be called only once.
    std::optional<MapSource> Take() { return m_IsGood ? std::optional(std::move(m_Source)) : std::nullopt; }

private:
    // Where a letter is in the plans.
    struct Letter {
        // As columns and rows; a letter may stand in several cells and in both plans.
        std::vector<glm::vec2> places;
        // A plan line that holds it, for the error if nothing explains it.
        int line = 0;
        bool isExplained = false;
    };

    void ReadFile(const fs::path& file, int depth) {
        for (Statement& statement : ReadStatements(ReadWhole(file))) {
            // Must come before the statement is handled, because ReadPlaced takes words and
            // options out of it. Statements of sets are included.
            m_Source.recipe += statement.Text();
            try {
                // Statements about the set are accepted in maps and sets alike and change the same
                // set in the order they are read. What is left over is an error in a set file, and
                // belongs to the map otherwise.
                if (statement.words[0] == "set")
                    ReadSet(statement, depth);
                else if (ApplyToSet(statement, m_Art, m_Blueprint.set))
                    continue;
                else if (depth > 0)
                    throw StatementError("a set cannot have \"" + statement.words[0] + "\"");
                else
                    ReadStatement(statement);
            } catch (const StatementError& problem) {
                m_Pack.Error(m_Pack.Place(file), statement.line, problem.what());
            }
        }
    }

    void ReadSet(const Statement& statement, int depth) {
        const fs::path file = m_Pack.content / "maps/sets" / (statement.Word<std::string>(1) + ".set");
        if (!fs::exists(file)) throw StatementError("there is no " + m_Pack.Place(file));
        // The map file has depth 0. A set that names itself is thus read eight times, at depths 1
        // to 8, before its next mention is refused.
        if (depth == deepestSet) throw StatementError("sets name one another in a circle");
        ReadFile(file, depth + 1);
    }

    void ReadStatement(Statement& statement) {
        const std::string& keyword = statement.words[0];
        if (keyword == "seed") {
            m_Blueprint.seed = static_cast<std::uint32_t>(statement.Word<int>(1));
        } else if (keyword == "cell") {
            m_Blueprint.cell = statement.Word<float>(1);
            if (HasPlan() || (m_Blueprint.cell != 1 && m_Blueprint.cell != 2))
                throw StatementError("a cell is 1 or 2 units, and is given before the ground");
        } else if (keyword == "level") {
            m_Blueprint.level = statement.Word<float>(1);
            m_Source.levelLine = statement.line;
        } else if (keyword == "ground") {
            ReadGround(statement);
        } else if (!HasPlan()) {
            // From here on every statement needs the plan, to turn cells into positions or to
            // compare sizes.
            throw StatementError("\"" + keyword + "\" is unknown, or comes before a usable ground plan");
        } else if (keyword == "things") {
            // Only the letters of this second plan are used, and ReadPlan has noted them; its
            // other cells are dropped.
            if (ReadPlan(statement).Size() != m_Blueprint.plan.Size())
                throw StatementError("the two plans differ in size");
        } else if (keyword == "picture") {
            ReadShot(statement);
        } else {
            ReadPlaced(statement);
        }
    }

    bool HasPlan() const { return m_Blueprint.plan.Size().x > 0; }

    // Notes its letters on the way.
    Grid<char> ReadPlan(const Statement& statement) {
        const auto& rows = statement.rows;
        if (!statement.isClosed || rows.empty()) throw StatementError("a plan needs rows, and \"end\" after them");
        // All rows must be as long as the first, since the grid below reads each of them up to
        // that width. Row 0 is on the line after the statement.
        for (std::size_t y = 0; y < rows.size(); ++y)
            if (rows[y].size() != rows[0].size())
                throw StatementError(fmt::format("line {} has {} cells, the first row has {}", statement.line + 1 + y,
                                                 rows[y].size(), rows[0].size()));
        return Grid<char>::Of({rows[0].size(), rows.size()}, [&](glm::ivec2 at) {
            const char cell = rows[at.y][at.x];
            if (!IsSymbol(cell)) {
                m_Letters[cell].places.emplace_back(at);
                m_Letters[cell].line = statement.line + 1 + at.y;
            }
            return cell;
        });
    }

    // Under a letter is open ground; a path or a patch goes on through it.
    void ReadGround(const Statement& statement) {
        const Grid<char> drawn = ReadPlan(statement);
        m_Source.planLine = statement.line;
        m_Blueprint.plan = Grid<char>::Of(drawn.Size(), [&](glm::ivec2 at) {
            if (IsSymbol(drawn[at])) return drawn[at];
            const auto beside = [&](char ground) {
                return std::ranges::count(compassSteps, ground,
                                          [&](glm::ivec2 step) { return drawn.Clamped(at + step); });
            };
            // One of the two diagonal neighbours is missing exactly when the cell lies on one of
            // the four edges.
            const bool isAtEdge = !drawn.Contains(at - 1) || !drawn.Contains(at + 1);
            // At the edge one neighbouring path cell is enough, since the path leaves the map
            // there. Inside it takes two, so a letter beside the end of a path stays ground.
            if (beside(symbol::path) >= (isAtEdge ? 1 : 2)) return symbol::path;
            return beside(symbol::patch) >= 2 ? symbol::patch : symbol::ground;
        });
        // The plan is already stored, so a map that is too large gets this one error and its later
        // statements are still checked.
        if (const glm::vec2 size = m_Blueprint.Size(); std::max(size.x, size.y) > largestMap)
            throw StatementError(
                fmt::format("the map is {} by {} units; the minimap shows at most {}", size.x, size.y, largestMap));
    }

    void ReadShot(const Statement& statement) {
        const auto path = statement.Word<std::string>(1);
        // Splits at the first slash: a/b/c is the picture b/c of package a.
        const auto slash = path.find('/');
        if (slash == path.npos) throw StatementError("expected picture PACKAGE/NAME");
        StageShot shot{path.substr(0, slash), path.substr(slash + 1)};
        statement.Fill(shot);
        m_Source.shots.push_back(std::move(shot));
    }

    // "LETTERS KIND NAME...", or "KIND NAME at=COLUMN,ROW".
    void ReadPlaced(Statement& statement) {
        std::vector<std::vector<glm::vec2>> places;  // of each letter
        if (const auto at = statement.options.extract("at")) {
            for (const std::string& each : ExpandNames(at.mapped()))
                if (!FromText(WithCommas(each), places.emplace_back(1)[0]))
                    throw StatementError("at=" + each + " cannot be read");
        } else {
            statement.Word<std::string>(1);
            for (const char letter : statement.words[0]) places.push_back(Explain(letter));
            statement.words.erase(statement.words.begin());
        }
        // Removed wherever it stands, so that it is not counted as a name.
        const bool isStart = std::erase(statement.words, "start") > 0;
        const std::size_t names = statement.words.size() - 1;
        // One name serves all letters, or each letter has its own. A lamp may go without, as it
        // needs no prop.
        if (statement.words[0] != "lamp" && names != 1 && names != places.size())
            throw StatementError(fmt::format("there are {} names for {} letters", names, places.size()));
        for (std::size_t i = 0; i < places.size(); ++i)
            for (const glm::vec2 place : places[i]) {
                // With three letters and one name, all take words[1]; with three names, they take
                // words[1] to words[3]. The test for 0 comes first because names - 1 would wrap
                // around. All places of one letter share its name, which CheckRows reports for
                // things but which suits props.
                const std::string name = names == 0 ? "" : statement.words[1 + std::min(i, names - 1)];
                if (statement.words[0] == "prop" || statement.words[0] == "lamp")
                    AddLandmark(statement, name, place);
                else
                    AddThing(statement, name, place, isStart && i == 0);
            }
    }

    std::vector<glm::vec2> Explain(char letter) {
        const auto found = m_Letters.find(letter);
        if (found == m_Letters.end()) throw StatementError(fmt::format("no plan has the letter {}", letter));
        // Marks the letter and tells whether it was marked before, so naming it twice within one
        // statement fails too.
        if (std::exchange(found->second.isExplained, true))
            throw StatementError(fmt::format("{} is explained twice", letter));
        return found->second.places;
    }

    void AddLandmark(const Statement& statement, const std::string& prop, glm::vec2 place) {
        Landmark landmark{prop, m_Blueprint.PositionOf(place)};
        LandmarkOptions options{landmark};
        statement.Fill(options);
        // A lamp without a prop has nothing to look up.
        if (!prop.empty()) ExpectProp(m_Art, prop);
        m_Blueprint.landmarks.push_back(std::move(landmark));
    }

    void AddThing(const Statement& statement, const std::string& name, glm::vec2 place, bool isStart) {
        const auto kind = statement.Word<ThingKind>(0);
        MapThing thing{kind, RowLabel(kind, m_Source.name, name), m_Blueprint.PositionOf(place), statement.line,
                       isStart};
        statement.Fill(thing);
        // Comes after Fill, so that a given facing wins, and before the clearings, because Arrival
        // depends on it. The place is rounded since at= may lie between cells.
        if (kind == ThingKind::jump && thing.facing == Compass::none) thing.facing = WayIn(glm::round(place));
        if (kind == ThingKind::object && thing.sprite.empty()) throw StatementError("an object needs sprite=");
        // These are the same points that CheckWalking later expects on walkable ground.
        if (kind != ThingKind::effect && !thing.anywhere) m_Blueprint.clearings.push_back(thing.at);
        if (kind == ThingKind::jump) m_Blueprint.clearings.push_back(thing.Arrival());
        m_Source.things.push_back(std::move(thing));
    }

    // Away from the edge of the plan, or else out of a dead end.
    Compass WayIn(glm::ivec2 cell) const {
        const Grid<char>& plan = m_Blueprint.plan;
        // Counts up to 4 open cells in a row, starting beside the cell itself. The bounds are
        // tested before the plan is read.
        const auto openCells = [&](glm::ivec2 step) {
            int count = 0;
            while (count < 4 && plan.Contains(cell + step * (count + 1)) && IsOpen(plan[cell + step * (count + 1)]))
                ++count;
            return count;
        };
        // Without the bonus a way scores from -4 to 8, so the 10 for having the edge directly
        // behind always decides. In a dead end open only to the south for 4 cells, south scores 8,
        // east and west 0, and north -4. On a tie the way listed first wins.
        return std::ranges::max({Compass::south, Compass::north, Compass::east, Compass::west}, {}, [&](Compass way) {
            const glm::ivec2 step = compassSteps[static_cast<int>(way)];
            return 2 * openCells(step) - openCells(-step) + (plan.Contains(cell - step) ? 0 : 10);
        });
    }

    void Finish() {
        if (m_Blueprint.set.floor.tiles.empty()) m_Pack.Error(m_Source.file, 1, "it names no set");
        // Also true of a file without any ground statement, whose plan is empty.
        if (std::ranges::none_of(m_Blueprint.plan.Values(), IsOpen))
            m_Pack.Error(m_Source.file, m_Source.planLine, "it has no open ground");
        for (const auto& [letter, found] : m_Letters)
            if (!found.isExplained)
                m_Pack.Error(m_Source.file, found.line, fmt::format("no line explains the letter {}", letter));
        for (const Scatter& scatter : m_Blueprint.set.scatters)
            m_Source.props.insert(scatter.props.begin(), scatter.props.end());
        for (const Landmark& landmark : m_Blueprint.landmarks)
            if (!landmark.prop.empty()) m_Source.props.insert(landmark.prop);
        const auto isBridge = [](char cell) { return cell == symbol::bridgeEast || cell == symbol::bridgeNorth; };
        if (std::ranges::any_of(m_Blueprint.plan.Values(), isBridge)) {
            if (m_Art.FindProp(bridgePost))
                m_Source.props.insert(bridgePost);
            else
                m_Pack.Error(m_Source.file, m_Source.planLine, fmt::format("a bridge needs the prop {}", bridgePost));
        }
        // Last, when all props are known, including the bridge post: the recipe then covers the
        // art as well as the text.
        for (const std::string& prop : m_Source.props) m_Source.recipe += m_Art.StampOfProp(prop);
    }

    Pack& m_Pack;
    const MapArt& m_Art;
    MapSource m_Source;
    // Refers into m_Source, so what is filled in here leaves with Take. It must be declared after
    // m_Source, and a copied reader would still write to the first one's blueprint.
    Blueprint& m_Blueprint = m_Source.blueprint;
    std::map<char, Letter> m_Letters;
    bool m_IsGood = false;
};

}  // namespace

glm::vec2 MapThing::Arrival() const {
    // From (10, 20), a step of one row down, (0, 1), leads to (10, 18).
    return at + glm::vec2(compassSteps[static_cast<int>(facing)]) * glm::vec2(1, -1) * arrivalDistance;
}

// Returns nothing if the file caused any error; the details are then in the pack.
std::optional<MapSource> ReadMapSource(Pack& pack, const MapArt& art, const fs::path& file) {
    return SourceReader(pack, art, file).Take();
}
