#pragma once

#include <sstream>
#include <string>
#include <vector>

#include "script/scp_controller.h"

// A script line by line, in its stored words: "." is the one that nobody reads, $SET is CHK_TBL_SET. A line that
// begins with | runs beside the one above it. "label X" and "entry X" are markers.
inline ScpData ReadScriptText(const std::string& text) {
    ScpData script;
    std::vector<bool> joins;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::vector<std::string> list;
        for (std::string word; words >> word;)
            list.push_back(word == "." ? "CHK_TBL_FUNC1" : word[0] == '$' ? "CHK_TBL_" + word.substr(1) : word);
        if (list.empty()) continue;
        const int place = static_cast<int>(script.line.size());
        if (list[0] == "label") script.label.push_back({place, list[1]}), list[0] = "CHK_TBL_LBL";
        if (list[0] == "entry") script.sys.push_back({place, list[1]}), list[0] = "CHK_TBL_SYS";
        joins.push_back(list[0] == "|");
        if (joins.back()) list.erase(list.begin());
        script.line.push_back({.stackNum = 1, .list = list});
    }
    for (std::size_t i = joins.size(); i-- > 1;)
        if (joins[i]) script.line[i - 1].stackNum = script.line[i].stackNum + 1;
    return script;
}
