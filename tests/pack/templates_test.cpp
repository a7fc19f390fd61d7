#include "templates/templates.h"

#include <filesystem>
#include <gtest/gtest.h>

#include "engine/base/storage/whole_file.h"
#include "pack.h"
#include "rig/log_watch.h"

namespace fs = std::filesystem;

namespace {

// What the compiler says of a template file.
std::string Compile(const std::string& text) {
    const fs::path folder = fs::temp_directory_path() / "templates-test";
    fs::create_directories(folder / "content/ui");
    WriteFile(folder / "content/ui/style.xml", "<style/>");
    for (const char* name : {"blocks.xml", "dialog.xml"}) WriteFile(folder / "content/ui" / name, "<templates/>");
    for (const char* name : {"test.xml", ".old/copy.xml"})  // what is hidden is not compiled
        WriteFile(folder / "content/ui" / name, "<templates>\n" + text + "\n</templates>");
    testing::internal::CaptureStderr();
    Pack pack(folder / "content", folder / "out");
    CompileTemplates(pack);
    fs::remove_all(folder);
    return testing::internal::GetCapturedStderr();
}

TEST(TemplateCompiler, RefusesEndlessClipsWhereScreensWait) {
    // The panel's clips are in line 4, the component that names it in line 5.
    const auto panel = [](const std::string& clips, const std::string& holder) {
        return "<template name=\"Panel\">\n<object name=\"Clip\"><AlphaGroup/>\n<UIAnimation>" + clips +
               "</UIAnimation></object>\n" + holder +
               "</template>\n<template name=\"Page\"><use template=\"Panel\"/></template>";
    };
    const std::string button = R"(<AlphaGroup/><Image/><Button/><UIButton hideObject="." uiAnimation="Clip"/>)";
    const std::string category =
        R"(<UIListCategory hideObject="Clip"><uiAnimation m_UIAnimation="Clip"/></UIListCategory>)";
    const std::string mark = R"(<UITapWaitManager m_UIAnimation="Clip"/>)";
    const std::string loop = R"(<startFunc tempType="BATTLE_TARGET"/>)",
                      chain = R"(<endFunc tempType="JUMP_POINT_IN"/>)";

    const std::string refused = "content/ui/test.xml:4: error: ";
    EXPECT_EQ(Compile(panel(loop, button)), refused + "startFunc never ends, but a screen may wait for it\n");
    EXPECT_EQ(Compile(panel(chain, category)), refused + "endFunc never ends, but a screen may wait for it\n");
    EXPECT_EQ(Compile(panel(loop + chain, mark)), "") << "made to move for ever";
    EXPECT_EQ(Compile(panel(loop, "")), "") << "nobody knows it";
    EXPECT_EQ(Compile(panel(R"(<startFunc tempType="SCALE_IN"/><idleFunc tempType="BATTLE_TARGET"/>)", button)), "");
}

TEST(TemplateCompiler, RefusesPoolsThatCannotLendByName) {
    const auto pools = [](const std::string& lists) {
        return Compile(R"(<template name="Row{1..2}"/><template name="Pools"><ObjectPoolManager )" + lists +
                       "/></template>");
    };
    const std::string refused = "content/ui/test.xml:2: error: ";
    EXPECT_EQ(pools(R"(uiScrollListInfoList="Row1 Row2" bustupList="Row1" uiScrollListCategoryNum="4")"), "");
    EXPECT_EQ(pools(R"(bustupList="Row{1..2} Row2")"), refused + "bustupList names Row2 twice\n");
    EXPECT_EQ(pools(R"(bustupList="Row3")"), refused + "bustupList names Row3, which is no template\n");
}

TEST(TemplateCompiler, RefusesAnimationsThatCannotBePlayed) {
    const auto played = [](const std::string& state, const std::string& component) {
        return Compile("<graph name=\"Move\">" + state + "</graph>\n<template name=\"Figure\">" + component +
                       "</template>");
    };
    const std::string state = R"(<state name="go"><scale keys="0:1,1 0.5:2,2"/></state>)";
    const std::string refused = "content/ui/test.xml:3: error: ";
    EXPECT_EQ(played(state, R"(<Animator graph="Move"/>)"), "");
    EXPECT_EQ(played(state, R"(<Animator graph="Mvoe"/>)"), refused + "graph=\"Mvoe\" names no animation graph\n");
    EXPECT_EQ(played(state, R"(<ParticleEffect life="-1,2"/>)"), refused + "life=\"-1,2\" must not be negative\n");
    AllowErrors("graph \"Move\"");
    for (const char* wrong :
         {R"(<state name="go" length="-1"/>)", R"(<state name="go"><scale keys="0:1,1 0.5:2,2 0.2:1,1"/></state>)",
          R"(<state name="go"><scale keys="-0.5:1,1 0.5:2,2"/></state>)"})
        EXPECT_EQ(played(wrong, ""), "content/ui/test.xml: error: refused\n") << wrong;
}

TEST(TemplateCompiler, RefusesStatesThatNobodyRuns) {
    const std::string state = "<scene name=\"Town\">\n<AlphaGroup/><FacilityInitState hideCanvas=\".\"/>\n";
    EXPECT_EQ(Compile(state + "</scene>"),
              "content/ui/test.xml:3: error: no m_StateList names this FacilityInitState\n");
    EXPECT_EQ(Compile(state + "<Debug_Manager m_StateList=\".\"/></scene>"), "");
}

}  // namespace
