#include "scripts/flow.h"

#include <algorithm>
#include <fmt/core.h>
#include <optional>
#include <set>

namespace {

using Kind = ScriptStep::Kind;

// What may hold when a step begins.
enum State : unsigned {
    Window = 1,
    Left = 2,
    Right = 4,
    SkipButton = 8,
    Dark = 16,  // boxes and buttons take no touches
    SkippedDark = 32,
    SkippedMusic = 64,
    OnMap = 128,  // came by the script, the field's controls still show
    Begun = 256,  // nothing has happened yet
    FadedMusic = 512,
};

struct Fault {
    State state;
    std::string_view text;
    bool isWarning = false;
};
constexpr Fault faults[] = {
    {Window, "the message window is still open"},
    {Left, "the left portrait is still shown"},
    {Right, "the right portrait is still shown"},
    {SkipButton, "the skip button still shows outside of its scene: a tap on it would skip to the end of the next one"},
    {Dark, "the screen is dark here, so nobody sees this: brighten it before with \"dsp FADE_IN\""},
    {SkippedDark, "a skip leaves the screen dark: change the scene or brighten it before"},
    {SkippedMusic, "a skip leaves the music silent: change the scene or play some before"},
    {FadedMusic,
     "the music is silent since the arrival or \"dsp FADE_OUT\": play some, or stop it on purpose with \"snd BGM_STOP "
     "0\""},
    {OnMap, "the field's controls still show: \"scp LSTART\" hides them", true},
    {Begun, "scripts on a map begin with \"scp LSTART\"", true},
};

// How commands change the state, and what must not hold before them.
struct Effect {
    eScpFunc family;
    std::string_view name;
    unsigned sets = 0, clears = 0, forbids = 0;
};
constexpr unsigned scene = SkippedDark | SkippedMusic | FadedMusic | OnMap | Begun, people = Window | Left | Right;
constexpr Effect effects[] = {
    {eScpFunc::msg, "SET", Window, 0, OnMap | Dark},
    {eScpFunc::msg, "CLOSE", 0, Window},
    {eScpFunc::sel, "SET", 0, 0, Dark},
    {eScpFunc::scp, "SKIP_START", SkipButton},
    {eScpFunc::scp, "SKIP_HIDE", 0, SkipButton},
    {eScpFunc::scp, "LSTART", 0, OnMap | Begun},
    {eScpFunc::scp, "PLAYER_CREATE", Dark, scene, people},
    {eScpFunc::scp, "CHARA_CREATE", Dark, scene, people},
    {eScpFunc::scp, "END", 0, 0, SkippedDark | SkippedMusic},
    {eScpFunc::twn, "LOAD", Dark, scene, people},
    {eScpFunc::map, "SET", Dark | OnMap, scene, people},
    {eScpFunc::dsp, "FADE_IN", 0, Dark | SkippedDark, FadedMusic},
    {eScpFunc::dsp, "FADE_OUT", Dark | FadedMusic},
    {eScpFunc::snd, "BGM", 0, SkippedMusic | FadedMusic},
    {eScpFunc::snd, "BGM_FADE", 0, SkippedMusic | FadedMusic},
    {eScpFunc::snd, "BGM_STOP", 0, FadedMusic},
    {eScpFunc::snd, "MAP_BGM_PLAY", 0, SkippedMusic | FadedMusic},
};

bool NeedsMap(const ScriptStep& step) {
    if (step.kind != Kind::Command) return false;
    const auto family = step.command->family;
    return family == eScpFunc::chara || step.command->name.starts_with("SET_TARGET") ||
           step.command->name.starts_with("MOVE_TARGET") || step.Is(eScpFunc::wit, "MOV_CHARA") ||
           (family == eScpFunc::map && !step.Is(ScpCommand::Alone));
}

Effect EffectOf(const ScriptStep& step) {
    Effect effect{};
    if (step.kind == Kind::Marker && step.target == "SKIP_STOP") effect.sets = SkippedDark | SkippedMusic | Dark;
    if (step.kind != Kind::Command) return effect;
    const unsigned side = step.isLeft ? Left : Right;
    if (step.Is(eScpFunc::bup, "IN") || step.Is(eScpFunc::bup, "MOVE_IN")) effect.sets = side;
    if (step.Is(eScpFunc::bup, "OUT") || step.Is(eScpFunc::bup, "MOVE_OUT")) effect.clears = side;
    if (NeedsMap(step)) effect.forbids = OnMap | Begun;
    for (const auto& known : effects)
        if (step.Is(known.family, known.name)) effect = known;
    if (!step.inSkip && !step.Is(eScpFunc::scp, "SKIP_HIDE")) effect.forbids |= SkipButton;
    return effect;
}

std::vector<int> NextOf(const Script& script, int place) {
    const auto& step = script.steps[static_cast<std::size_t>(place)];
    std::vector<int> next;
    if (step.kind == Kind::Go) next.push_back(script.Find(step.target));
    if (step.isConditional || (step.kind != Kind::Go && !step.Is(ScpCommand::Ends))) next.push_back(place + 1);
    std::erase(next, -1);  // reported elsewhere
    return next;
}

// What may hold at each step; nothing where no way leads.
std::vector<std::optional<unsigned>> Follow(const Script& script, Beginning beginning) {
    std::vector<std::optional<unsigned>> states(script.steps.size() + 1);
    std::vector<int> open;
    const auto reach = [&](int place, unsigned state) {
        auto& known = states[static_cast<std::size_t>(place)];
        if (known && (*known | state) == *known) return;
        known = known.value_or(0) | state;
        open.push_back(place);
    };
    reach(0, Begun | (beginning.isDark ? Dark : 0) | (beginning.isSilent ? FadedMusic : 0));
    for (const auto& entry : script.sys) reach(entry.linePos, Begun);
    while (!open.empty()) {
        const auto place = static_cast<std::size_t>(open.back());
        open.pop_back();
        if (place == script.steps.size()) continue;
        const auto& step = script.steps[place];
        const Effect effect = EffectOf(step);
        const unsigned after =
            (*states[place] & ~effect.clears) | effect.sets | (step.isConditional ? *states[place] : 0);
        for (const int next : NextOf(script, static_cast<int>(place))) reach(next, after);
    }
    return states;
}

bool CanEnd(const Script& script, int from) {
    const auto nothing = [](const ScriptStep&) { return false; };
    return FindWithout(script, from, nothing, IsEnd) >= 0;
}

}  // namespace

void CheckFlow(Pack& pack, const Script& script, Beginning beginning) {
    const auto states = Follow(script, beginning);
    if (states.back())
        pack.Error(script.file, script.steps.back().line, "the script can run past its end: close it with \"scp END\"");
    else
        for (std::size_t i = script.steps.size(); i-- > 0;)
            if (states[i] && !CanEnd(script, static_cast<int>(i)))
                return pack.Error(script.file, script.steps[i].line, "from here the script never ends");
    for (const auto& entry : script.sys)
        if (const int before = entry.linePos - 1; before >= 0 && states[static_cast<std::size_t>(before)] &&
                                                  std::ranges::count(NextOf(script, before), entry.linePos) > 0)
            pack.Error(script.file, script.steps[static_cast<std::size_t>(before)].line,
                       fmt::format("the script runs on into the entry {}: close it with \"scp END\"", entry.name));
    unsigned told = 0;  // once for all steps in a row
    for (std::size_t i = 0; i < script.steps.size(); ++i) {
        told &= states[i].value_or(~0U);
        for (const auto& fault : faults) {
            const auto& step = script.steps[i];
            if (!states[i] || !(*states[i] & EffectOf(step).forbids & fault.state & ~told)) continue;
            told |= fault.state;
            if (fault.isWarning)
                pack.Warning(script.file, step.line, fault.text);
            else
                pack.Error(script.file, step.line, fault.text);
        }
    }
}

bool IsEnd(const ScriptStep& step) { return step.Is(ScpCommand::Ends); }

int FindWithout(const Script& script, int from, const StepTest& isNeeded, const StepTest& fits) {
    std::set<int> seen;
    std::vector<int> open{from};
    while (!open.empty()) {
        const int place = open.back();
        open.pop_back();
        if (place == static_cast<int>(script.steps.size()) || !seen.insert(place).second) continue;
        const auto& step = script.steps[static_cast<std::size_t>(place)];
        if (!step.isConditional && isNeeded(step)) continue;
        if (fits(step)) return place;
        const auto next = NextOf(script, place);
        open.insert(open.end(), next.begin(), next.end());
    }
    return -1;
}
