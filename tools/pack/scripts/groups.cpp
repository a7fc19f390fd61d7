#include "scripts/groups.h"

#include <algorithm>

namespace {

bool StandsAlone(const ScriptStep& step) { return step.kind == ScriptStep::Kind::Marker || step.Is(ScpCommand::Alone); }

bool IsGlide(const ScriptStep& step) {
    return step.Is(eScpFunc::dsp, "MOVE_TARGET") || step.Is(eScpFunc::dsp, "MOVE_TARGET_POS");
}
bool IsCover(const ScriptStep& step) {
    return step.Is(eScpFunc::dsp, "EVENT_FADE_IN") || step.Is(eScpFunc::dsp, "EVENT_FADE_OUT");
}
bool ChangesPortrait(const ScriptStep& step) {
    for (const std::string_view name : {"IN", "MOVE_IN", "OUT", "MOVE_OUT"})
        if (step.Is(eScpFunc::bup, name)) return true;
    return false;
}

// There is one message, one timer, one camera, one cover and one portrait a side.
bool Disturb(const ScriptStep& a, const ScriptStep& b) {
    const auto both = [&](auto test) { return test(a) && test(b); };
    return both([](const auto& step) { return step.command && step.command->family == eScpFunc::msg; }) ||
           both([](const auto& step) { return step.Is(eScpFunc::wit, "TIME"); }) || both(IsGlide) || both(IsCover) ||
           (both(ChangesPortrait) && a.isLeft == b.isLeft);
}

void CheckBraces(Pack& pack, const Script& script, std::size_t first, std::size_t next) {
    const ScriptStep& step = script.steps[next];
    const auto before = script.steps.begin() + static_cast<std::ptrdiff_t>(first);
    const auto here = script.steps.begin() + static_cast<std::ptrdiff_t>(next);
    if (StandsAlone(step) || StandsAlone(*before))
        pack.Error(script.file, step.line, "this needs a group of its own, outside of braces");
    else if (std::any_of(before, here, [&](const auto& other) { return Disturb(other, step); }))
        pack.Error(script.file, step.line, "there is only one of this: it cannot run beside another one");
}

bool Joins(const Script& script, std::size_t first, std::size_t next) {
    const ScriptStep &step = script.steps[next], &last = script.steps[next - 1];
    if (step.braces != last.braces) return false;
    if (step.braces != 0) return true;
    if (StandsAlone(step) || StandsAlone(last) || last.Is(ScpCommand::Waits)) return false;
    return std::none_of(script.steps.begin() + static_cast<std::ptrdiff_t>(first),
                        script.steps.begin() + static_cast<std::ptrdiff_t>(next),
                        [&](const auto& other) { return Disturb(other, step); });
}

}  // namespace

void FormGroups(Pack& pack, Script& script) {
    std::size_t first = 0;
    for (std::size_t i = 0; i < script.steps.size(); ++i) {
        if (i > 0 && Joins(script, first, i)) {
            if (script.steps[i].braces != 0) CheckBraces(pack, script, first, i);
            continue;
        }
        first = i;
        script.groups.push_back(static_cast<int>(i));
    }
}
