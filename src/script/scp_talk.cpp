// Commands that talk, show portraits, ask and wait.

#include "core/game/global_param.h"
#include "engine/base/text/log.h"
#include "ports/field.h"
#include "script/message_window_manager.h"
#include "script/scp_commands.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"
#include "script/select_window_controller.h"

namespace {

constexpr auto START = eUIAnimationPlayType::START, END = eUIAnimationPlayType::END;
constexpr Color speaker{1, 1, 1, 1}, listener{0.5f, 0.5f, 0.5f, 1};

ScpController& Script() { return *ScpController::I(); }
MessageWindowManager& Window() { return *MessageWindowManager::I(); }

int LoadMessage(ScpCall& call) {
    Script().SetMessageLabelToString(call.Text());
    return 0;
}

int ShowMessage(ScpCall& call) {
    LoadMessage(call);
    const ScpController& script = Script();
    Window().SetMessage(script.MessageText_jp, script.MessageText_en, script.NameText_jp, script.NameText_en);
    Script().MessageSeq = eMsgSeq::DRAW;
    return 0;
}

bool IsMessageRead(ScpCall&) {
    if (Script().MessageSeq != eMsgSeq::IDLE) return false;
    auto& marker = *Window().textTypingView->tapObject;
    if (marker.GetAnimationPlayType() == START) marker.StartAnimation(END);
    return true;
}

int CloseMessage(ScpCall&) {
    Script().MessageDisable();
    return 0;
}

bool IsMessageClosed(ScpCall&) {
    if (Window().windowBase->isAnimation()) return false;
    Script().MessageSeq = eMsgSeq::END;
    return true;
}

int Ask(ScpCall& call) {
    std::vector<std::string> answers;
    while (call.HasMore()) {
        answers.emplace_back(call.Text());
        if (answers.back() != NameOf(eScpSystem::CHK_TBL_FUNC2)) continue;
        answers.pop_back();
        break;
    }
    SelectWindowController::I()->StartAnimation(answers, 0);
    return 0;
}

bool IsAnswered(ScpCall&) { return SelectWindowController::I()->state == SelectWindowController::eState::End; }
int Answer(ScpCall&) { return SelectWindowController::I()->GetSelectPos() + 1; }

int ShowPortrait(ScpCall& call, bool atOnce) {
    const BustupLabel portrait = Script().GetBustupLabel(call.Text());
    Window().SetBustup(call.side, portrait, call.Number(), atOnce);
    return 0;
}

bool HasCome(ScpCall& call) { return !Window().bustupIn[static_cast<std::size_t>(call.side)]->isAnimation(); }

int HidePortrait(ScpCall& call) {
    Window().bustupIn[static_cast<std::size_t>(call.side)]->SkipAnimation(END);
    Window().DeleteObject(call.side);
    return 0;
}

int SendPortraitOut(ScpCall& call) {
    Window().bustupIn[static_cast<std::size_t>(call.side)]->StartAnimation(END, true, true);
    return 0;
}

bool HasLeft(ScpCall& call) {
    if (!HasCome(call)) return false;
    Window().DeleteObject(call.side);
    return true;
}

int SetFace(ScpCall& call) {
    Window().SetFaceNo(call.side, call.Number());
    return 0;
}

int SetSpeaker(ScpCall& call) {
    const auto flag = call.Text();
    if (flag == "TRUE") Window().SetColor(call.side, speaker);
    if (flag == "FALSE") Window().SetColor(call.side, listener);
    return 0;
}

int ChangeSpeaker(ScpCall& call) {
    call.Text();
    for (const int side : {0, 1}) {
        const Color color = Window().GetColor(side);
        if (color == speaker) Window().SetColor(side, listener);
        if (color == listener) Window().SetColor(side, speaker);
    }
    return 0;
}

int SetFacilityPortrait(ScpCall& call) {
    if (call.side != 1) Log::Error("施設は右表示しかできません");
    GlobalParam::I()->townBustupLabel = Script().GetBustupLabel(call.Text());
    GlobalParam::I()->townBustupFaceNo = call.Number();
    return 0;
}

int WaitForTime(ScpCall& call) {
    Script().waitRealTime = static_cast<float>(call.Number()) / 1000;
    return 0;
}

bool IsTimeOver(ScpCall&) {
    Script().waitRealTime -= World::Current().clock.Delta();
    return Script().waitRealTime <= 0;
}

int WaitForTap(ScpCall&) {
    Script().screenTapWaitState = 1;
    Window().TapWaitStart({&Script(), &ScpController::OnTapWaitButton});
    return 0;
}

bool HasArrived(ScpCall& call) { return !Ports::Field::hasPlayer() || !Ports::Field::IsMoveing(call.Text()); }

constexpr ScpHandler message[] = {
    {"TOWN", LoadMessage},
    {"SET", ShowMessage, IsMessageRead},
    {"CLOSE", CloseMessage, IsMessageClosed},
};
constexpr ScpHandler choice[] = {{"SET", Ask, IsAnswered}, {"GET", Answer}};
constexpr ScpHandler portrait[] = {
    {"OUT", HidePortrait},
    {"ACTIVE", SetSpeaker},
    {"FACE", SetFace},
    {"IN", [](ScpCall& call) { return ShowPortrait(call, true); }},
    {"MOVE_OUT", SendPortraitOut, HasLeft},
    {"MOVE_IN", [](ScpCall& call) { return ShowPortrait(call, false); }, HasCome},
    {"ACTIVE_CHANGE", ChangeSpeaker},
    {"TOWN", SetFacilityPortrait},
};
constexpr ScpHandler wait[] = {
    {"TIME", WaitForTime, IsTimeOver},
    {"MOV_CHARA", [](ScpCall&) { return 0; }, HasArrived},
    {"TAP", WaitForTap, [](ScpCall&) { return Script().screenTapWaitState != 1; }},
};

}  // namespace

void AddTalkCommands() {
    ScpFuncMsg.Add(message);
    ScpFuncSel.Add(choice);
    ScpFuncBup.Add(portrait);
    ScpFuncWit.Add(wait);
}
