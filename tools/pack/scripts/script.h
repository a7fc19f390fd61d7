#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "script/language/commands.h"
#include "script/language/scp_data.h"

// A line of a compiled script, and what the checks want to know of it.
struct ScriptStep {
    enum class Kind { Command, Flags, Go, Marker };

    Kind kind = Kind::Command;
    int line = 0;  // of the source
    std::vector<std::string> words;

    const ScpCommand* command = nullptr;  // also one that a flag takes its value from
    std::vector<std::string> arguments;   // of the command
    bool isLeft = true;                   // of a portrait's command
    std::string target;                   // the name of a jump or a marker
    std::string writes;                   // the flag it changes
    std::vector<std::string> reads;       // flags
    bool isConditional = false;
    bool inSkip = false;  // between skip and endskip
    int braces = 0;       // the group that the source asks for; 0: none

    bool Is(eScpFunc family, std::string_view name) const {
        return command && command->family == family && command->name == name;
    }
    bool Is(ScpCommand::Trait trait) const { return kind == Kind::Command && command->Is(trait); }
    std::optional<int> WrittenNumber() const;  // of "Flag = 3"; other arithmetic may give any
    int Slot() const { return isLeft ? 0 : 1; }
};

struct Script {
    std::string name, file;
    std::vector<ScriptStep> steps;
    std::vector<int> groups;               // the first step of each
    std::vector<ScpLabelData> label, sys;  // by line, as they are stored

    int Find(std::string_view labelName) const;  // the marker's step, or -1
    ScpData Stored() const;
};

// What is wrong with a line of a source. Caught where lines are read.
struct ScriptProblem : std::runtime_error {
    using runtime_error::runtime_error;
};
