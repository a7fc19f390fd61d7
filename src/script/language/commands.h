#pragma once

#include <array>
#include <span>
#include <string_view>

#include "script/language/words.h"

// What a command reads behind its name.
struct ScpArgument {
    enum class Kind {
        None,
        Number,    // whole; or a flag, which gives its value
        Decimal,   // likewise
        Word,      // exactly `detail`; commands of one name may differ in it
        OneOf,     // one of the words in `detail`
        Name,      // of a person or thing on the map, or made by the script
        Row,       // a row of the table `detail`
        Message,   // a line of the message tables
        Messages,  // one or more, up to CHK_TBL_FUNC2 or the line's end
        Any        // stepped over, but it must be there
    };
    Kind kind = Kind::None;
    std::string_view detail;
};

// A command of the script language. The compiler, its checks and the interpreter all go by this one list.
struct ScpCommand {
    enum Trait : unsigned {
        Waits = 1,         // takes more than one frame
        HasValue = 2,      // for flag arithmetic
        Ends = 4,          // the script
        ChangesScene = 8,  // and leaves the screen dark
        Alone = 16,        // in a group of its own
    };

    eScpFunc family;
    std::string_view name;
    std::array<ScpArgument, 6> arguments;  // None behind the last one
    unsigned traits = 0;

    bool Is(Trait trait) const { return (traits & trait) != 0; }
};

std::span<const ScpCommand> AllScpCommands();

// The first one of that name; null for none. Those that differ in a fixed word follow it.
const ScpCommand* FindScpCommand(eScpFunc family, std::string_view name);

// Portraits are to the left or to the right: "bup RIGHT IN".
constexpr bool HasScpSides(eScpFunc family) { return family == eScpFunc::bup; }
