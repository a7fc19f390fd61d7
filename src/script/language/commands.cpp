#include "script/language/commands.h"

#include <algorithm>

namespace {

using enum eScpFunc;
constexpr unsigned waits = ScpCommand::Waits, hasValue = ScpCommand::HasValue;
constexpr unsigned ends = ScpCommand::Ends | ScpCommand::Alone;
constexpr unsigned alone = ScpCommand::Waits | ScpCommand::Alone, changesScene = alone | ScpCommand::ChangesScene;

using Kind = ScpArgument::Kind;
constexpr ScpArgument n{Kind::Number, ""}, f{Kind::Decimal, ""}, name{Kind::Name, ""}, any{Kind::Any, ""};
constexpr ScpArgument message{Kind::Message, ""}, messages{Kind::Messages, ""};
constexpr ScpArgument flag{Kind::OneOf, "TRUE FALSE"}, direction{Kind::OneOf, "LEFT RIGHT UP DOWN"};

constexpr ScpArgument Word(std::string_view word) { return {Kind::Word, word}; }
constexpr ScpArgument Row(std::string_view table) { return {Kind::Row, table}; }

constexpr ScpCommand commands[] = {
    {msg, "TOWN", {message}},  // for the facility that asked
    {msg, "SET", {message}, waits},
    {msg, "CLOSE", {}, waits},

    {sel, "SET", {messages}, waits},
    {sel, "GET", {}, hasValue},  // the answer's number, from 1

    {bup, "IN", {Row("Bustup"), n}},
    {bup, "MOVE_IN", {Row("Bustup"), n}, waits},
    {bup, "OUT", {}},
    {bup, "MOVE_OUT", {}, waits},
    {bup, "FACE", {n}},
    {bup, "ACTIVE", {flag}},
    {bup, "ACTIVE_CHANGE", {any}},
    {bup, "TOWN", {Row("Bustup"), n}},

    {wit, "TIME", {n}, waits},  // ms
    {wit, "MOV_CHARA", {name}, waits},
    {wit, "TAP", {}, waits},

    {chara, "LOAD", {Word("NPC"), Row("Npc"), name}},
    {chara, "SET", {name, f, f, f, direction}},
    {chara, "MOV", {name, f, f, f}},
    {chara, "MOV_ADD", {name, f, f, f}},
    {chara, "DIRECT", {name, direction}},
    {chara, "DIRECT_CHARA", {name, name}},
    {chara, "DIRECT_FREEZE", {name, flag}},
    {chara, "SPEED", {name, f}},
    {chara, "VIEW", {name, flag}},
    {chara, "HIDE", {name, flag}},
    {chara, "ANIMATION", {name, name, flag}},
    {chara, "SET_MOVE_FREEZE", {Word("Player"), flag}},

    {dsp, "SET_TARGET", {name}},
    {dsp, "SET_TARGET_POS", {f, f, f}},
    {dsp, "MOVE_TARGET", {name, f}, waits},  // s
    {dsp, "MOVE_TARGET_POS", {f, f, f, f}, waits},
    {dsp, "FADE_IN", {n, n, n, n}, waits},  // ms, red, green, blue
    {dsp, "FADE_OUT", {n, n, n, n}, waits},
    {dsp, "EVENT_FADE_IN", {n, n, n, n}, waits},
    {dsp, "EVENT_FADE_OUT", {n, n, n, n}, waits},

    {map, "SET", {Row("SceneFile")}, changesScene},
    {map, "NPC_VIEW", {name, flag}},
    {map, "OBJECT_VIEW", {name, flag}},
    {map, "OBJECT_ANIM", {name, name}},
    {map, "BATTLE", {Row("EnemyEncount"), Row("EventList")}, ends},
    {twn, "LOAD", {Row("SceneFile"), any}, changesScene},

    {img, "LOAD", {Row("Fig")}, waits},
    {img, "VIEW", {Row("Fig"), n, n, n}},
    {img, "HIDE", {n}},
    {img, "LOAD_PREFAB", {Row("Fig"), n}, waits},
    {img, "VIEW_PREFAB", {n, n, n}},
    {img, "HIDE_PREFAB", {n}},

    {eft, "SET", {name, Row("Effect"), name}},
    {eft, "STOP", {name}},

    {itm, "ADD", {Word("MONY"), n}},
    {itm, "ADD", {Word("ITEM"), Row("Item"), n}},
    {itm, "ADD", {Word("EQUIP"), Row("Equip"), n}},
    {itm, "ADD", {Word("PARTS"), Row("Parts"), n}},
    {itm, "ADD", {Word("EQUIP_RECIPE"), Row("Equip"), n}},
    {itm, "ADD", {Word("PARTS_RECIPE"), Row("Parts"), n}},
    {itm, "ADD", {Word("FORMATION"), Row("Formation"), n}},
    {itm, "SUB", {Word("MONY"), n}},
    {itm, "SUB", {Word("ITEM"), Row("Item"), n}},
    {itm, "SUB", {Word("EQUIP"), Row("Equip"), n}},
    {itm, "SUB", {Word("PARTS"), Row("Parts"), n}},
    {itm, "GET", {Word("MONY")}, hasValue},
    {itm, "GET", {Word("ITEM"), Row("Item")}, hasValue},
    {itm, "GET", {Word("EQUIP"), Row("Equip")}, hasValue},
    {itm, "GET", {Word("PARTS"), Row("Parts")}, hasValue},

    {qst, "SET", {}},
    {qst, "DEL", {}},
    {qst, "GET", {}, waits},

    {snd, "BGM", {Row("BGM")}},
    {snd, "BGM_FADE", {Row("BGM"), f, n}},  // s, percent
    {snd, "BGM_STOP", {f}},
    {snd, "MAP_BGM_PLAY", {any}},
    {snd, "SE", {Row("SE"), n}},
    {snd, "SE_ALL_STOP", {f}},
    {snd, "VIBRATION", {n}},

    {scp, "SKIP_START", {}},
    {scp, "SKIP_HIDE", {}},
    {scp, "LSTART", {}},
    {scp, "LINIT", {}, alone},
    {scp, "PLAYER_CREATE", {}, changesScene},
    {scp, "CHARA_CREATE", {}, changesScene},
    {scp, "OPENING_END", {}},
    {scp, "END", {}, ends},
    {scp, "ENDING", {}, ends},
    {scp, "OPEN_REVIEW_URL", {}},
    {scp, "VIEW_TUTORIAL", {any}},
    {scp, "LANGUAGE", {}, hasValue},  // 1: English
    {scp, "GET_VORNA", {}, hasValue},
    {scp, "GET_IOS", {}, hasValue},
    {scp, "GET_IOS10_3", {}, hasValue},
};

}  // namespace

std::span<const ScpCommand> AllScpCommands() { return commands; }

const ScpCommand* FindScpCommand(eScpFunc family, std::string_view name) {
    const auto* found = std::ranges::find_if(
        commands, [&](const ScpCommand& command) { return command.family == family && command.name == name; });
    return found == std::end(commands) ? nullptr : found;
}
