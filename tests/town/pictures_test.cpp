#include <sstream>

#include "script/scp_controller.h"
#include "tables/FigLabel.h"
#include "town_test.h"

namespace {

class ScriptPictures : public TownTest {
protected:
    // Runs "img" commands and stops at a wait for a tap.
    void Run(std::initializer_list<std::string> commands) {
        ScpData script;
        for (const std::string& command : commands) {
            std::istringstream words("img CHK_TBL_FUNC1 " + command);
            script.line.push_back({.stackNum = 1, .list = {std::istream_iterator<std::string>(words), {}}});
        }
        script.line.push_back({.stackNum = 1, .list = {"wit", "CHK_TBL_FUNC1", "TAP"}});
        script.line.push_back({.stackNum = 1, .list = {"scp", "CHK_TBL_FUNC1", "END"}});
        ScpController::I()->SetData(script, {});
        Frames(20);
    }
};

TEST_F(ScriptPictures, SlotsAreReusedAndClearedAtTheEnd) {
    Edit(FigLabel::Fig_001).FilePath_en = "Fig_091";
    Run({"LOAD Fig_001", "LOAD Fig_002", "VIEW Fig_002 0 0 0", "HIDE 0", "VIEW Fig_001 0 30 -260",
         "LOAD_PREFAB Fig_finger 1", "LOAD_PREFAB Fig_arrow_d 2", "VIEW_PREFAB 1 5 6", "VIEW_PREFAB 2 0 0",
         "HIDE_PREFAB 2"});
    ASSERT_EQ(FindAll("EventImage").size(), 1u);
    EXPECT_EQ(Find("EventImage")->Size(), glm::vec2(240)) << "the English picture in its own size";
    EXPECT_EQ(CenterOf(*Find("EventImage")), glm::vec2(30, -260));
    EXPECT_TRUE(Find("Fig_finger"));
    EXPECT_FALSE(Find("Fig_arrow_d"));
    ReadScript(2);  // taps through the picture
    EXPECT_FALSE(Find("EventImage") || Find("Fig_finger"));
}

TEST_F(ScriptPictures, MistakesAreLoggedAndSkipped) {
    ExpectError("[ScpFuncImage] Fig_001 is loaded");
    ExpectError("[ScpFuncImage] Fig_002 is not loaded");
    ExpectError("[ScpFuncImage] 4 is not loaded");
    Run({"LOAD Fig_001", "LOAD Fig_001", "VIEW Fig_002 0 0 0", "VIEW_PREFAB 4 0 0"});
    ReadScript(2);
}

}  // namespace
