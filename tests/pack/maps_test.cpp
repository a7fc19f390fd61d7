#include "maps/maps.h"

#include <glm/glm.hpp>
#include <gtest/gtest.h>
#include <unistd.h>

#include "core/packages/package_places.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "engine/stage/view/terrain_data.h"
#include "engine/walk/walk_mesh.h"
#include "scripts/scripts.h"
#include "tables/ComparisonOperationLabel.h"
#include "tables/EventPointLabel.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/sheet.h"

namespace fs = std::filesystem;

namespace {

// A straight wall in the middle of nine by nine cells, and all rows of the map that has the fewest.
constexpr auto smallMap = R"(set plain
ground
ab..#..12
cd..#..34
ef..#..56
....#...7
.A..#..B.
....#....
x...#....
.........
.......m.
end
AB      jump  01 02 start
abcdef  enemy 01 02 03 04 05H 06H
1234567 parts 01 02 03 04 05 06 07H
x       chest 01
m       mark  corner
)";

class MapCompilerTest : public testing::Test {
protected:
    MapCompilerTest() {
        fs::create_directories(folder / "content/maps/sets");
        fs::copy_file("content/library.txt", folder / "content/library.txt");
        WriteFile(folder / "content/maps/props.txt",
                  "[props map/props]\nrock_{1,2} blocks=0.6 images/scenery/rock{1,2}.png\n");
        WriteFile(folder / "content/maps/sets/plain.set",
                  "floor grass/green color=#62903e\nrock boulders\nwalls style=masonry\nscatter rock zone=foot "
                  "every=1 rule=AllRandom\n");
        tables.SceneFile.Use(SceneFileLabel::RUINS_B09).SceneName = "Small";
        tables.SceneFile.Use(SceneFileLabel::RUINS_B09).SceneSetName = "Region";
        tables.MapPointLink.Use(MapPointLinkLabel::POINT_RUINS_B09_01).ToMapPointLinkLabel =
            MapPointLinkLabel::TOWN_TOP;
    }
    ~MapCompilerTest() override { fs::remove_all(folder); }

    static std::string Changed(std::string text, std::string_view from, std::string_view to) {
        return text.replace(text.find(from), from.size(), to);
    }

    // Returns what the compiler reported.
    std::string Compile(const std::string& text, const std::string& out = "out") {
        WriteFile(folder / "content/maps/RUINS_B09.map", text);
        testing::internal::CaptureStderr();
        Pack pack(folder / "content", folder / out);
        CompileMaps(pack, tables);
        const bool isWritten = pack.Write();
        const std::string reported = testing::internal::GetCapturedStderr();
        EXPECT_EQ(isWritten, reported.empty()) << reported;
        return reported;
    }

    std::string Asset(const std::string& name) const {
        return *Package::Open(folder / "out" / PackagePlaces::VersionName / "small")->Read(name);
    }

    const fs::path folder = fs::temp_directory_path() / fmt::format("maps-test-{}", getpid());
    Tables tables;
};

TEST_F(MapCompilerTest, RefusesMistakesWithFileAndLine) {
    struct Case {
        std::string from, to, reported;
    };
    const std::string wide(46, '.');
    for (const Case& c : {
             Case{"chest 01", "chest 09", "16: error: there is no row TREASURE_RUINS_B09_09"},
             Case{"chest 01", "mark other", "2: error: TREASURE_RUINS_B09_01 is not placed"},
             Case{".......m.", "x......m.", "16: error: TREASURE_RUINS_B09_01 is placed twice"},
             Case{" start", "", "2: error: exactly one jump must be the start"},
             Case{"mark  corner", "mark corner\nmark wall at=4,2", "18: error: wall is not on walkable ground"},
             Case{"mark  corner", "mark corner\nprop rock at=0,6",
                  "16: error: TREASURE_RUINS_B09_01 is not on walkable ground"},
             Case{"01 02 start", "01 02 start facing=west\nprop rock at=6,4",
                  "13: error: the arrival at POINT_RUINS_B09_02 is not on"},
             Case{".........\n.......m.", "....~....\n...._..m.",
                  "13: error: POINT_RUINS_B09_02 cannot be reached from the start"},
             Case{".A..#..B.\n....#....\nx...#....\n.........\n.......m.\nend",
                  ".A.....B.\n....#....\nx...#....\n.........\n.......m.\nend\nlevel 0",
                  "13: error: the point (0, 0, 0) is walkable"},
             Case{"ground", "ground\n" + wide + "\nend\nthings", "2: error: the map is 92 by 2 units"},
             Case{"mark  corner", "event 001",
                  "17: error: EVENT_POINT_001 starts on contact but has no flag condition"},
             Case{".......m.", "q......m.", "11: error: no line explains the letter q"},
             Case{".......m.", "......m.", "2: error: line 11 has 8 cells, the first row has 9"},
             Case{"mark  corner", "prop rok", "17: error: there is no prop rok; the nearest is rock"},
             Case{"mark  corner", "mark corner\nscatter rock rule=Tidy", "18: error: there is no TransformRule_Tidy"},
             Case{".........\n.......m.", "....-....\n.......m.", "2: error: a bridge needs the prop bridge_post"},
             Case{"set plain", "set plane", "1: error: there is no content/maps/sets/plane.set"},
         }) {
        const std::string reported = Compile(Changed(smallMap, c.from, c.to));
        EXPECT_NE(reported.find("content/maps/RUINS_B09.map:" + c.reported), std::string::npos) << c.reported << "\n"
                                                                                                << reported;
    }

    tables.EventPoint.Use(EventPointLabel::EVENT_POINT_001).Operation = ComparisonOperationLabel::COMPL_01;
    EXPECT_NE(Compile(smallMap).find("EVENT_POINT_001: it is on 0 maps instead of one"), std::string::npos);
    tables.EventPoint.Edit(EventPointLabel::EVENT_POINT_001).Operation = ComparisonOperationLabel::NONE;

    tables.MapPointLink.Use(MapPointLinkLabel::POINT_RUINS_B09_02).ToMapPointLinkLabel =
        MapPointLinkLabel::POINT_RUINS_B08_01;
    tables.MapPointLink.Use(MapPointLinkLabel::POINT_RUINS_B08_01).SceneFileLabel = SceneFileLabel::RUINS_B08;
    EXPECT_EQ(
        Compile(smallMap),
        "content/maps/RUINS_B09.map:13: error: POINT_RUINS_B09_02 leads to POINT_RUINS_B08_01, which is on no map\n");
}

TEST_F(MapCompilerTest, WalkersGoRoundTheWallThatIsDrawn) {
    ASSERT_EQ(Compile(smallMap), "");
    const auto terrain = TerrainData::Read(Asset("terrain"));
    ASSERT_TRUE(terrain);
    const auto heightAt = [&](float x, float z) { return terrain->Raycast({{x, 10, z}, {0, -1, 0}}, 100).value().y; };
    EXPECT_NEAR(heightAt(0.1f, 0.1f), 0.5f + 2.4f, 0.1f);
    EXPECT_NEAR(heightAt(1.1f, 0.1f), 0.5f, 0.1f);
    EXPECT_NEAR(heightAt(0.1f, -5.1f), 0.5f, 0.1f);

    glm::vec3 at(-6, 0.5f, 0);
    float length = 0;
    for (const glm::vec3 corner : WalkMesh::Load(Asset("walk"))->FindPath(at, {6, 0.5f, 0}))
        length += glm::distance(std::exchange(at, corner), corner);
    EXPECT_LT(glm::distance(at, {6, 0.5f, 0}), 0.05f);
    EXPECT_GT(length, 16.8f);
    EXPECT_LT(length, 16.8f * 1.05f);
}

TEST_F(MapCompilerTest, TheMeshHasNoCracksAndTheSameSourceGivesTheSameBytes) {
    const std::string natural =
        Changed(Changed(smallMap, "set plain", "set plain\nwalls style=cliff"), "....#....", "..~~#__..");
    ASSERT_EQ(Compile(natural), "");
    ASSERT_EQ(Compile(natural, "again"), "");
    for (const std::string package : {"small", "region"})
        EXPECT_TRUE(ReadWhole(folder / "out" / PackagePlaces::VersionName / package) ==
                    ReadWhole(folder / "again" / PackagePlaces::VersionName / package))
            << package;

    // Every edge has a twin that runs the other way, except on the rim.
    const TerrainData terrain = *TerrainData::Read(Asset("terrain"));
    std::set<std::pair<std::uint32_t, std::uint32_t>> edges;
    for (std::size_t i = 0; i < terrain.indices.size(); ++i)
        edges.emplace(terrain.indices[i], terrain.indices[i - i % 3 + (i + 1) % 3]);
    float rim = 0;
    for (const auto& [from, to] : edges)
        if (!edges.contains({to, from}))
            rim += glm::distance(Flat(terrain.vertices[from].position), Flat(terrain.vertices[to].position));
    EXPECT_FLOAT_EQ(rim, 2 * (terrain.layout.size.x + terrain.layout.size.y));
}

TEST_F(MapCompilerTest, ScriptsNameMarksInPlaceOfCoordinates) {
    WriteFile(folder / "content/maps/RUINS_B09.map", smallMap);
    Pack pack(folder / "content", folder / "out");
    const MapMarks marks = CompileMaps(pack, tables).marks;
    Messages messages(tables);
    const auto script = CompileScript(pack, tables, messages, "MainEvent_020",
                                      "scp LSTART\ndsp SET_TARGET_POS @RUINS_B09.corner\nscp END", marks);
    ASSERT_TRUE(script);
    EXPECT_EQ(script->steps[1].arguments, (std::vector<std::string>{"6", "0.5", "-8"}));

    testing::internal::CaptureStderr();
    EXPECT_FALSE(CompileScript(pack, tables, messages, "MainEvent_020", "dsp SET_TARGET_POS @RUINS_B09.corn", marks));
    EXPECT_NE(testing::internal::GetCapturedStderr().find(":1: error: there is no mark RUINS_B09.corn"),
              std::string::npos);
}

}  // namespace
