#include <gtest/gtest.h>
#include <set>

#include "engine/base/text/json.h"
#include "script/language/commands.h"
#include "script/language/scp_data.h"
#include "tables/all_tables.h"

namespace {

TEST(ScriptLanguage, CommandsDifferAndTheirTablesExist) {
#define NAME(Table) #Table,
    const std::set<std::string_view> tables{FOR_EACH_TABLE(NAME)};
#undef NAME
    std::set<std::string> seen;
    for (const auto& command : AllScpCommands()) {
        const std::string call = std::string(NameOf(command.family)) + " " + std::string(command.name);
        const auto& first = command.arguments[0];
        EXPECT_TRUE(seen.insert(call + " " + std::string(first.detail)).second) << call;
        for (const auto& argument : command.arguments)
            if (argument.kind == ScpArgument::Kind::Row) EXPECT_TRUE(tables.contains(argument.detail)) << call;
    }
}

// The stored form is what the packages of players hold.
TEST(ScriptLanguage, StoredForm) {
    ScpData script;
    script.line.push_back({.stackNum = 1, .list = {"scp", "CHK_TBL_FUNC1", "END"}});
    script.sys.push_back({0, "QUEST_INIT"});
    EXPECT_EQ(
        Json::Write(script),
        R"({"linePos":0,"line":[{"state":0,"stackNum":1,"listPos":0,"paramTime":0,"paramTimeXY":[0,0],"waitTime":0,)"
        R"("list":["scp","CHK_TBL_FUNC1","END"]}],"label":[],"sys":[{"linePos":0,"name":"QUEST_INIT"}]})");
}

}  // namespace
