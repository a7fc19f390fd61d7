#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/text/fields.h"

// A line's progress.
enum class eScpLineState {
    init,    // not started; it is skipped, and its group does not wait for it
    active,  // its first step comes next
    check,   // running; each frame checks whether it is done
    check2,
    check3,
    load,
    end
};

// One line of a script: its words, and how far it has come.
struct ScpLineData {
    ScpLineData Copy() const { return {state, stackNum, listPos, 0, {}, 0, list}; }

    void Fields(auto& f) {
        f("state", state);
        f("stackNum", stackNum);
        f("listPos", listPos);
        f("paramTime", paramTime);
        f("paramTimeXY", paramTimeXY);
        f("waitTime", waitTime);
        f("list", list);
    }

    eScpLineState state = eScpLineState::init;
    int stackNum = 0;  // lines of its group from here on: they run side by side, the next group after the last of them
    int listPos = 0;   // the next word to read
    float paramTime = 0;
    std::array<float, 2> paramTimeXY{};
    float waitTime = 0;
    std::vector<std::string> list;
};

// A name for a line. Of equal names the last one counts.
struct ScpLabelData {
    ScpLabelData Copy() const { return *this; }

    void Fields(auto& f) {
        f("linePos", linePos);
        f("name", name);
    }

    int linePos = 0;
    std::string name;
};
using ScpSystemData = ScpLabelData;

// A script: as it is stored in package "scp", and as the copy that runs.
struct ScpData {
    void Fields(auto& f) {
        f("linePos", linePos);
        f("line", line);
        f("label", label);
        f("sys", sys);
    }

    int linePos = 0;  // the first line of the running group; -1: none runs
    std::vector<ScpLineData> line;
    std::vector<ScpLabelData> label;  // for jumps, by ascending line
    std::vector<ScpSystemData> sys;   // where callers may let it begin
};
using ScpCopyData = ScpData;
