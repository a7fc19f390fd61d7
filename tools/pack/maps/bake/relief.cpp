#include "maps/bake/relief.h"

#include "maps/bake/random.h"

namespace {

constexpr float waterDepth = 0.45f, basinDepth = 0.35f, chasmDepth = 5;
constexpr float lowWall = 0.7f;  // the height of masonry that has walkable ground behind it
constexpr float clearingRadius = 1.1f;
constexpr float bridgeFooting = 0.5f;  // how far the ends of a bridge lie on the ground

}  // namespace

Relief::Relief(const Blueprint& blueprint, const Framing& framing)
    : m_Blueprint(blueprint), m_Step(blueprint.set.walls.IsBuilt() ? 0.25f : 0.5f) {
    Frame(framing);
    TraceOutlines();
    if (!blueprint.set.walls.IsBuilt()) KeepClearingsOpen();
    MeasureOpenGround();
    m_Heights = Grid<float>(glm::ivec2(Size() / m_Step) + 1);
    if (blueprint.set.walls.IsBuilt())
        RaiseWalls();
    else
        RaiseCliffs();
    m_Highest = std::ranges::max(m_Heights.Values());
    MeasureSlopes();
}

void Relief::Frame(const Framing& framing) {
    const Grid<char>& plan = m_Blueprint.plan;
    glm::ivec2 first = plan.Size(), last(0);
    for (int y = 0; y < plan.Size().y; ++y)
        for (int x = 0; x < plan.Size().x; ++x)
            if (IsOpen(plan[{x, y}])) first = glm::min(first, {x, y}), last = glm::max(last, {x + 1, y + 1});
    // The mesh is built in blocks of two units.
    const auto whole = [](glm::vec2 length) { return glm::ceil(glm::max(length, 0.0f) / 2.0f) * 2.0f; };
    const glm::vec4 margin = framing.margin;
    m_PlanCorner = whole(glm::vec2(margin.x, margin.y) - glm::vec2(first) * m_Blueprint.cell);
    const glm::vec2 end =
        glm::max(m_Blueprint.Size(), glm::vec2(last) * m_Blueprint.cell + glm::vec2(margin.z, margin.w));
    const glm::vec2 size = m_PlanCorner + whole(end);
    m_Layout = {(m_Blueprint.Size() / 2.0f + m_PlanCorner) * glm::vec2(-1, 1), size, m_Blueprint.level, framing.lean,
                size * framing.texelsPerUnit};
}

char Relief::CellAt(glm::vec2 point) const {
    return m_Blueprint.plan.Clamped(glm::floor((point - m_PlanCorner) / m_Blueprint.cell));
}

// Under a bridge is whatever it crosses.
char Relief::GroundAt(glm::vec2 point) const {
    const char cell = CellAt(point);
    if (cell != symbol::bridgeEast && cell != symbol::bridgeNorth) return cell;
    const glm::vec2 across = (cell == symbol::bridgeEast ? glm::vec2(0, 1) : glm::vec2(1, 0)) * m_Blueprint.cell;
    for (const float cells : {1.0f, -1.0f, 2.0f, -2.0f})
        if (CellAt(point + across * cells) == symbol::chasm) return symbol::chasm;
    return symbol::water;
}

// Its ends rest on the banks. Those wander, so it goes on from its cells to where its whole width has ground below it.
bool Relief::IsOnBridge(glm::vec2 point, char bridge) const {
    const float overlap = m_Blueprint.set.walls.IsBuilt() ? 0.5f : 1.5f;
    const glm::vec2 along = bridge == symbol::bridgeEast ? glm::vec2(1, 0) : glm::vec2(0, 1);
    const auto isInCells = [&](float way) { return CellAt(point + along * way) == bridge; };
    if (!isInCells(0) && !isInCells(overlap) && !isInCells(-overlap)) return false;
    if (m_Blueprint.set.walls.IsBuilt()) return true;

    const float cell = m_Blueprint.cell;
    const glm::vec2 across = 1.0f - along;
    const glm::vec2 middle = point * along + (glm::floor(point / cell) + 0.5f) * cell * across;
    for (float way = -bridgeFooting; way <= bridgeFooting; way += bridgeFooting / 2)
        for (float side = -0.375f; side <= 0.375f; side += 0.125f) {
            const Site site = At(middle + along * way + across * (side * cell));
            if (std::max(site.water - 0.1f, site.chasm) > 0) return true;
        }
    return false;
}

Grid<float> Relief::DistanceTo(bool isRounded, const auto& isInside) const {
    // Cells and the ends of bridges begin at multiples of half a unit.
    constexpr int samplesPerTest = static_cast<int>(samplesPerUnit) / 2;
    const auto coarse = Grid<float>::Of(m_Sites.Size() / samplesPerTest,
                                        [&](glm::ivec2 at) { return isInside(CentreOf(at) / 2.0f) ? 1.0f : 0.0f; });
    if (std::ranges::max(coarse.Values()) == 0) return Grid<float>({1, 1}, -99 * samplesPerUnit);
    auto mask = Grid<float>::Of(m_Sites.Size(), [&](glm::ivec2 at) { return coarse[at / samplesPerTest]; });
    return isRounded ? SignedDistance(Blurred(std::move(mask), 0.7f * samplesPerUnit), 0.47f) : SignedDistance(mask);
}

void Relief::TraceOutlines() {
    m_Sites = Grid<Site>(Size() * samplesPerUnit);
    Random random(m_Blueprint.seed);
    const Noise broadX(random, 2.5f), broadY(random, 2.5f), fineX(random, 0.8f), fineY(random, 0.8f),
        uneven(random, 1.1f);
    const auto wander = Grid<glm::vec2>::Of(m_Sites.Size(), [&](glm::ivec2 at) {
        const glm::vec2 point = PointOf(at);
        m_Sites[at].unevenness = uneven(point);
        return 0.6f * glm::vec2(broadX(point), broadY(point)) + 0.2f * glm::vec2(fineX(point), fineY(point));
    });
    const auto trace = [&](float Site::* member, char cell, bool isNatural) {
        const auto distance = DistanceTo(isNatural, [&](glm::vec2 point) { return GroundAt(point) == cell; });
        const float reach = isNatural ? samplesPerUnit : 0;
        m_Sites.ForEach([&](glm::ivec2 at, Site& site) {
            site.*member = distance.Sample(CentreOf(at) + wander[at] * reach) / samplesPerUnit;
        });
    };
    const Walls& walls = m_Blueprint.set.walls;
    trace(&Site::wall, symbol::wall, !walls.IsBuilt());
    trace(&Site::water, symbol::water, !walls.IsBuilt());
    trace(&Site::chasm, symbol::chasm, !walls.IsBuilt());
    trace(&Site::wood, symbol::wood, true);
    trace(&Site::patch, symbol::patch, true);
    trace(&Site::path, symbol::path, !walls.straightPaths);

    const auto east = DistanceTo(false, [&](glm::vec2 point) { return IsOnBridge(point, symbol::bridgeEast); });
    const auto north = DistanceTo(false, [&](glm::vec2 point) { return IsOnBridge(point, symbol::bridgeNorth); });
    m_Sites.ForEach([&](glm::ivec2 at, Site& site) {
        site.bridge = std::max(east.Clamped(at), north.Clamped(at)) / samplesPerUnit;
        site.bridgeEast = east.Clamped(at) - north.Clamped(at);
    });
}

// A thing on an open cell must not end up in a wall that has wandered there.
void Relief::KeepClearingsOpen() {
    for (const glm::vec2 clearing : m_Blueprint.clearings) {
        const glm::vec2 centre = FromWorld(clearing);
        if (!IsOpen(GroundAt(centre))) continue;
        constexpr float reach = 5;
        m_Sites.ForEachIn((centre - reach) * samplesPerUnit, (centre + reach) * samplesPerUnit,
                          [&](glm::ivec2 at, Site& site) {
                              const float limit = glm::distance(PointOf(at), centre) - clearingRadius;
                              for (float* inside : {&site.wall, &site.wood, &site.water, &site.chasm})
                                  *inside = std::min(*inside, limit);
                          });
    }
}

void Relief::MeasureOpenGround() {
    m_Sites.ForEach([](glm::ivec2, Site& site) {
        site.blocked = std::min(std::max({site.wall, site.wood, site.water, site.chasm}), -site.bridge);
    });
    const auto walkable = SignedDistance(
        Grid<float>::Of(m_Sites.Size(), [&](glm::ivec2 at) { return IsWalkable(PointOf(at)) ? 1.0f : 0.0f; }));
    m_Sites.ForEach([&](glm::ivec2 at, Site& site) { site.away = -walkable[at] / samplesPerUnit; });
}

bool Relief::IsWalkable(glm::vec2 point) const {
    const glm::vec2 inPlan = point - m_PlanCorner, size = m_Blueprint.Size();
    return inPlan.x > 0 && inPlan.y > 0 && inPlan.x < size.x && inPlan.y < size.y &&
           m_Sites.Clamped(point * samplesPerUnit).blocked < 0;
}

// Only a face towards the south is as steep as it can be: the picture has few texels for the others, and the camera
// sees them at a slant. By how much longer the way up is there.
float Relief::Gentleness(glm::vec2 point) const {
    constexpr float reach = 1;
    const auto deeper = [&](glm::vec2 way) { return (At(point + way).wall - At(point - way).wall) / (2 * reach); };
    return 1 + 0.7f * std::abs(deeper({reach, 0})) + 1.3f * std::max(deeper({0, reach}), 0.0f);
}

void Relief::RaiseCliffs() {
    // Cliffs stay low where they would hide open ground north of them. They rise slowly from there, because a steep
    // slope that faces north gets no texels.
    const auto hiding =
        Blurred(Grid<float>::Of(m_Heights.Size(),
                                [&](glm::ivec2 at) {
                                    for (float north = 0.5f; north < 6.5f; north += 0.5f)
                                        if (At(glm::vec2(at) * m_Step - glm::vec2(0, north)).blocked < 0)
                                            return std::min(1.0f, (6.5f - north) / 4.5f);
                                    return 0.0f;
                                }),
                1.1f / m_Step);
    Random random(m_Blueprint.seed + 1);
    const Noise swell(random, 4);
    m_Heights.ForEach([&](glm::ivec2 at, float& height) {
        const glm::vec2 point = glm::vec2(at) * m_Step;
        Site site = At(point);
        site.wall /= Gentleness(point);
        const float cliff = m_Blueprint.set.walls.height * (1 - 0.6f * hiding[at]) * (1 + 0.15f * swell(point));
        const float rise =
            0.6f * Ramp(0, 0.55f, site.wall) + 0.4f * Ramp(0.6f, 1.2f, site.wall + 0.45f * site.unevenness);
        height = cliff * rise - waterDepth * Ramp(-0.25f, 0.35f, site.water) - chasmDepth * Ramp(0, 1.8f, site.chasm);
        if (site.bridge > -0.1f) height = 0;
    });
}

void Relief::RaiseWalls() {
    const Walls& walls = m_Blueprint.set.walls;
    const float cell = m_Blueprint.cell;
    Random random(m_Blueprint.seed + 1);
    const auto left = Grid<float>::Of(glm::ivec2(Size() / cell) + 1, [&](glm::ivec2) {
        return walls.uneven ? random.OneOf(std::array{1.0f, 1.0f, 1.0f, 0.75f, 0.5f}) : 1;
    });
    const auto heightOfCell = [&](glm::vec2 point) {
        const char kind = CellAt(point);
        if (kind != symbol::wall) return kind == symbol::water ? -basinDepth : kind == symbol::chasm ? -chasmDepth : 0;
        if (!IsOpen(CellAt(point - glm::vec2(0, cell)))) return walls.height * left.Clamped(point / cell);
        return IsOpen(CellAt(point + glm::vec2(0, cell))) ? 2 * lowWall : lowWall;
    };
    // Of the cells that meet at a corner the most level one counts, so that faces stay within their own cells.
    m_Heights.ForEach([&](glm::ivec2 at, float& height) {
        const glm::vec2 point = glm::vec2(at) * m_Step;
        constexpr float near = 0.1f;
        height = std::ranges::min(
            {heightOfCell(point - near), heightOfCell(point + near), heightOfCell(point + glm::vec2(near, -near)),
             heightOfCell(point + glm::vec2(-near, near))},
            {}, [](float each) { return std::abs(each); });
    });
    SlopeSideWalls();
}

// Faces that look east or west take several steps of the mesh, which gives them enough texels for their courses: walls
// lean back above the floor, and the sides of a chasm lean out below it.
void Relief::SlopeSideWalls() {
    const Grid<float> sheer = m_Heights;
    m_Heights.ForEach([&](glm::ivec2 at, float& height) {
        if (height < -1) height *= DepthBeside(sheer, at);
        for (int steps = 1; steps <= 2; ++steps) {
            const float foot =
                std::min(sheer.Clamped(at - glm::ivec2(steps, 0)), sheer.Clamped(at + glm::ivec2(steps, 0)));
            if (height <= 0 || height - foot <= lowWall) continue;
            height = glm::mix(foot, height, static_cast<float>(steps) / 3);
            break;
        }
    });
}

// The share of a chasm's depth that its ground has there. Its sides lean less and less towards their corners, which
// would stick out.
float Relief::DepthBeside(const Grid<float>& heights, glm::ivec2 at) {
    constexpr int mostSteps = 3, rowsPerStep = 2;
    const auto isFloor = [&](glm::ivec2 place) { return std::abs(heights.Clamped(place)) < 0.1f; };
    for (int steps = 1; steps <= mostSteps; ++steps)
        for (const int way : {-steps, steps}) {
            const auto isSide = [&](int row) {
                const glm::ivec2 ground = at + glm::ivec2(0, row);  // also a bridge ends the side
                return !isFloor(ground) && isFloor(ground + glm::ivec2(way, 0));
            };
            int rows = 0;
            while (rows < mostSteps * rowsPerStep && isSide(rows) && isSide(-rows)) ++rows;
            const int width = rows / rowsPerStep;
            if (steps <= width) return static_cast<float>(steps) / static_cast<float>(width + 1);
        }
    return 1;
}

glm::vec2 Relief::GradientAt(glm::vec2 point, float reach) const {
    const auto rise = [&](glm::vec2 way) { return HeightAt(point + way) - HeightAt(point - way); };
    return glm::vec2(rise({reach, 0}), rise({0, reach})) / (2 * reach);
}

Grid<float> Relief::SampledHeights() const {
    return Grid<float>::Of(m_Sites.Size(), [&](glm::ivec2 at) { return HeightAt(PointOf(at)); });
}

void Relief::MeasureSlopes() {
    const Grid<float> heights = SampledHeights();
    m_Sites.ForEach([&](glm::ivec2 at, Site& site) {
        const auto rise = [&](glm::ivec2 way) { return heights.Clamped(at + way) - heights.Clamped(at - way); };
        site.slope = glm::length(glm::vec2(rise({1, 0}), rise({0, 1}))) * samplesPerUnit / 2;
    });
}

glm::vec2 Relief::ShownAt(glm::vec2 place) const {
    const float column = std::min(place.x / m_Step, static_cast<float>(m_Heights.Size().x) - 1.001f);
    const int west = static_cast<int>(column), lastRow = m_Heights.Size().y - 1;
    const auto placeOfRow = [&](int row) {
        const float* heights = &m_Heights[{west, std::min(row, lastRow)}];
        return static_cast<float>(row) * m_Step -
               glm::mix(heights[0], heights[1], column - static_cast<float>(west)) * m_Layout.lean;
    };
    // From the southmost row that could reach up to here, northwards to the first that does.
    int row = static_cast<int>((place.y + m_Highest * m_Layout.lean) / m_Step) + 1;
    for (float south = placeOfRow(row); --row >= 0;) {
        const float north = placeOfRow(row);
        if (north <= place.y)
            return {place.x, (static_cast<float>(row) + (place.y - north) / (south - north)) * m_Step};
        south = north;
    }
    return {place.x, 0};
}
