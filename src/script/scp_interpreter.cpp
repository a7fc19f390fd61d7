// One frame of a script: its lines, conditions and jumps.

#include <algorithm>

#include "core/game/game_system.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/log.h"
#include "ports/field.h"
#include "rules/m_func.h"
#include "script/message_window_manager.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"

namespace {

constexpr float fixedStep = 0.02f;  // seconds

// The screens that show scripts; maps do once their player is ready.
bool IsShown() {
    for (const std::string_view scene : {"Title", "Town_00", "Town_01", "Town_02", "Town_03", "Town_04", "Town_05",
                                         "Town_06", "Town_07", "CharaCreate", "MessageText"})
        if (World::Current().IsSceneLoaded(scene)) return true;
    return Ports::Field::hasPlayer() && Ports::Field::GetInit();
}

bool IsChangingScene() {
    // Without a manager no change can be under way, and I() is not asked for one.
    if (!SceneChangeManager::IsActive(false)) return false;
    const auto& changer = *SceneChangeManager::I();
    // Waiting in the dark after a fade does not count as a change, so a script can go on behind
    // the dark screen and brighten it.
    return changer.isFade() || !(changer.isIdle() || changer.isFadeWait()) || GameSystem::I()->isTitleReturn();
}

std::string_view WordAt(const ScpLineData& line) {
    // A cursor behind the last token gives an empty text, which lets callers look ahead without a
    // check of their own.
    const auto place = static_cast<std::size_t>(line.listPos);
    return place < line.list.size() ? std::string_view(line.list[place]) : std::string_view();
}

}  // namespace

void ScpController::Update() {
    if (systemStop) return;
    // The member is emptied before the call, so a callback that starts another missing script can
    // store its own for the next frame.
    if (const auto callback = std::exchange(m_MissingCallback, {})) callback();
    ReleaseTouches();
    if (!activeData || activeData->linePos < 0 || !MessageWindowManager::IsActive(false) || IsChangingScene()) return;
    ReadTouches();
    // Comes after the check for scene changes, so the skip is finished once the fade-out has
    // ended.
    if (skipFlag) return FinishSkip();
    if (!IsShown()) return;
    RunGroup();
    // RunGroup may just have ended the script.
    if (isEnable()) MessageUpdate();
}

void ScpController::RunGroup() {
    ScpCopyData& script = *activeData;
    const int first = script.linePos, count = GroupSize(first);
    bool allDone = count > 0;
    for (int i = first; i < first + count; ++i) {
        const auto& state = script.line[static_cast<std::size_t>(i)].state;
        // Lines that are done stay idle while others of the group still wait. Lines in init are
        // passed over too and do not hold the group back.
        if (state == eScpLineState::init || state == eScpLineState::end) continue;
        // GoTo has already set linePos to the target; this arms the group there. The lines left in
        // the old group are not run.
        if (!UpdateLine(i)) return SetStateActive(script.linePos);
        if (EndFlag != eScpEnd::NONE && PlaingFlag == eScpPlaing::END) return EndScript();
        // A command can pause the script; the lines behind it wait until the flag is cleared.
        if (systemStop) return;
        allDone = allDone && state == eScpLineState::end;
    }
    if (allDone) SetStateActive(first + count);
    // Catches a script that ran past its last line as well as a bad group size. It is ended as if
    // by its own command, so the caller still gets its callback.
    if (GroupSize(script.linePos) > 0) return;
    Log::Error("script without an end: nothing follows line {}", first);
    EndFlag = eScpEnd::END;
    EndScript();
}

// 0 where no group begins: behind the last line, and in scripts that no compiler wrote.
int ScpController::GroupSize(int pos) const {
    const auto& lines = activeData->line;
    if (pos < 0 || pos >= std::ssize(lines)) return 0;
    const int count = lines[static_cast<std::size_t>(pos)].stackNum;
    // A group must fit into the lines left: with 10 lines and pos 8, a size of 2 is good and 3
    // gives 0. Comparing with the remainder avoids a sum that could overflow.
    return count <= std::ssize(lines) - pos ? std::max(0, count) : 0;
}

void ScpController::SetStateActive(int pos) {
    // linePos is set even where no group begins; RunGroup then sees size 0 and ends the script.
    // Resetting state and cursor below lets a jump back run lines a second time.
    activeData->linePos = pos;
    for (int i = pos; i < pos + GroupSize(pos); ++i) {
        activeData->line[static_cast<std::size_t>(i)].state = eScpLineState::active;
        activeData->line[static_cast<std::size_t>(i)].listPos = 0;
    }
}

bool ScpController::UpdateLine(int line_pos) {
    ScpLineData& line = activeData->line[static_cast<std::size_t>(line_pos)];
    // Goes round again after a condition that holds, with the cursor on what follows it, so
    // conditions can be nested.
    for (;;) {
        if (const eScpFunc family = CheckFuncType(line_pos); family != eScpFunc::none) {
            // The family sets the line to end or check. For one that waits the cursor stays on the
            // command, behind any condition, so the condition is not evaluated again in later
            // frames.
            UpdateFunc(family, line_pos);
            return true;
        }
        const auto word = EnumFromName<eScpSystem>(WordAt(line));
        if (word != eScpSystem::CHK_TBL_IF) {
            line.state = eScpLineState::end;
            // A jump to an unknown label gives true here: the line simply ends and the script goes
            // on.
            if (word == eScpSystem::CHK_TBL_GO) return !Jump(line);
            if (const FlagLabel flag = ChackFlagList(WordAt(line)); flag != FlagLabel::NONE)
                CalculateFlag(line, line_pos, flag);
            else if (word != eScpSystem::CHK_TBL_LBL && word != eScpSystem::CHK_TBL_SYS &&
                     word != eScpSystem::CHK_TBL_STACK1 && word != eScpSystem::CHK_TBL_STACK2)
                ReportUnknown(line);
            return true;
        }
        if (!DecideCondition(line, line_pos)) {
            line.state = eScpLineState::end;
            return true;
        }
    }
}

// Joined conditions group to the right: p AND q OR r is p and (q or r). The cursor ends on the command behind them.
bool ScpController::DecideCondition(ScpLineData& line, int line_pos) {
    const int count = static_cast<int>(line.list.size());
    // Steps over the condition's own word and the token after it.
    line.listPos += 2;
    // Each pass moves the cursor by at least the two numbers of a comparison, so the loop ends on
    // malformed lines too.
    while (line.listPos < count) {
        const bool holds = ScpFuncIF::func(*activeData, line_pos);
        const auto joint = EnumFromName<eScpSystem>(WordAt(line));
        // A true value settles an OR and a false one an AND, whatever follows. With p false and r
        // true, p AND q OR r stops at p and is false; with p true, q false and r true, it is r
        // that decides, and the result is true.
        const bool decided = joint == eScpSystem::CHK_TBL_FUNC2 || (joint == eScpSystem::CHK_TBL_OR && holds) ||
                             (joint == eScpSystem::CHK_TBL_AND && !holds);
        if (decided) {
            while (line.listPos < count && WordAt(line) != NameOf(eScpSystem::CHK_TBL_FUNC2)) ++line.listPos;
            // Steps from the closing word to the command. If there is none, control falls through
            // to the report below.
            if (++line.listPos < count) return holds;
        } else if (joint == eScpSystem::CHK_TBL_AND || joint == eScpSystem::CHK_TBL_OR) {
            ++line.listPos;
        }
    }
    ReportUnknown(line);  // conditions without a command
    return false;
}

void ScpController::CalculateFlag(ScpLineData& line, int line_pos, FlagLabel flag) {
    ++line.listPos;
    std::optional<int> value = MFunc::GetFlagParam(flag);
    // Works strictly from left to right: a flag of 5 with add 3 and multiply by 2 gives 8, then
    // 16. An unmoved cursor means that no operator was left; the -1 lets the first pass run.
    for (int before = -1; value && before != line.listPos;) {
        before = line.listPos;
        value = ScpFuncFlag::func(*activeData, line_pos, *value);
    }
    // Written once at the end, so a failed division leaves the flag as it was, without the steps
    // before it.
    if (value) MFunc::SetFlagParam(flag, *value);
    // Needed again, since a command used as operand may have set the state to check.
    line.state = eScpLineState::end;
}

bool ScpController::Jump(ScpLineData& line) {
    line.listPos += 2;
    return GoTo(activeData->label, WordAt(line));
}

void ScpController::ChangeSystemLabel(std::string_view labelName) {
    // GoTo moves linePos without arming the lines. Right after SetData a later group is still in
    // init, so RunGroup passes over it and arms the one behind it.
    if (activeData) GoTo(activeData->sys, labelName);
}

bool ScpController::GoTo(const std::vector<ScpLabelData>& labels, std::string_view name) {
    const auto found =
        std::find_if(labels.rbegin(), labels.rend(), [&](const auto& each) { return each.name == name; });
    // The search runs from the back, so the last of several equal names wins. A label where no
    // group begins counts as not found, and linePos stays unchanged.
    if (found != labels.rend() && GroupSize(found->linePos) > 0) {
        activeData->linePos = found->linePos;
        return true;
    }
    Log::Error("not found label >> {}", name);
    return false;
}

void ScpController::ReportUnknown(const ScpLineData& line) const {
    std::string words;
    for (const auto& word : line.list) words += word + ",";
    Log::Error("unknown ScpFunc :: {}", words);
}

eScpFunc ScpController::CheckFuncType(int line_pos) const {
    return EnumFromName<eScpFunc>(WordAt(activeData->line[static_cast<std::size_t>(line_pos)]))
        .value_or(eScpFunc::none);
}

int ScpController::UpdateFunc(eScpFunc func_type, int line_pos) {
    if (const ScpFunc* family = FindScpFunc(func_type)) return family->func(*activeData, line_pos);
    ScpLineData& line = activeData->line[static_cast<std::size_t>(line_pos)];
    if (func_type == eScpFunc::jmp) JumpScp = WordAt(line);
    // Families without a ScpFunc take one token and end the line at once, so their group can go
    // on.
    line.state = eScpLineState::end;
    ++line.listPos;
    return 0;
}

void ScpController::FixedUpdate() {
    // A pause or a skip freezes the glide where it is; after a pause it continues from there.
    if (systemStop || skipFlag || !cameraMoveVectorLerp.isActive() || !Ports::Field::hasPlayer() ||
        !Ports::Field::GetInit())
        return;
    cameraMoveVectorLerp.UpdatePosition(fixedStep);
    Ports::Field::SetCameraTarget(cameraMoveVectorLerp.GetPosition());
}
