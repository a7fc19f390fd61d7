#include "player/acts/opening.h"

#include <algorithm>

#include "creation/chara_create_manager.h"
#include "player/acts/menu.h"
#include "player/session.h"
#include "script/scp_controller.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

void ChooseOnTitle(Session& session, std::string_view command) {
    session.WaitFor("Title/Touch");
    session.Settle();
    session.Look("Touch");
    session.Press("Title/Touch");
    session.Tap(command);
}

void AwaitGame(Session& session) {
    const auto hasLeftTitle = [&] {
        if (DialogMessageManager::I()->isActive()) session.Proceed();
        return session.Scene() != "Title" || ScpController::I()->isEnable();
    };
    session.WaitUntil(hasLeftTitle, "the game to begin");
    session.Proceed();
}

void Step(Session& session, std::string_view path) {
    session.Pause(0.5);
    session.Tap(path);
    session.Settle();
    session.Look(path);
}

bool IsNameTaken() {
    return std::ranges::any_of(Session::Game().playerInfo, [](const CharacterInfo& member) {
        return member.saveParam.sName == CharaCreate_Manager::I()->selectName;
    });
}

void EditMember(Session& session, int job) {
    Step(session, "JobRow/Change");
    Step(session, fmt::format("Tile{}", job));
    if (CharaCreate_Manager::I()->GetState() == eCharaCreateState::JOB) session.PressBack();
    session.Confirm("choose a first job", CharaCreate_Manager::I()->selectJob == job);
    Step(session, "Editor/Next");
}

void ChooseGodAndName(Session& session) {
    const CharaCreate_Manager& draft = *CharaCreate_Manager::I();
    for (const int row : {1, 0}) {
        Step(session, "GodRow/Change");
        while (draft.GetState() == eCharaCreateState::GOD) Step(session, fmt::format("Gods/ListRow#{}", row));
        session.Confirm("choose a first god", draft.selectGod == row + 1);
    }
    for (const char* key : {"Row0/L0", "System4"}) {  // adds a letter, and deletes it again
        const std::string before = draft.selectName;
        for (const char* path : {"NameRow/Change", key, "System5"}) Step(session, path);
        session.Confirm("type a name", draft.selectName != before);
    }
}

}  // namespace

void StartNewGame(Session& session) {
    ChooseOnTitle(session, "Commands/NewGame");
    AwaitGame(session);
}

void ContinueGame(Session& session) {
    ChooseOnTitle(session, "Commands/Continue");
    AwaitGame(session);
    session.Confirm("continue", session.Scene() != "Title");
}

void LoadGame(Session& session, int slot) {
    ChooseOnTitle(session, "Commands/Load");
    session.WaitFor("SaveSlotRow");
    session.Settle();
    TapSaveSlot(session, slot);
    AwaitGame(session);
    session.Confirm("load on the title",
                    Session::Game().saveSlotHeader.selectSlot == slot && session.Scene() != "Title");
}

void CreateCharacters(Session& session) {
    const eOpeningSeq pass = Session::Game().openingSeq;
    if (pass != eOpeningSeq::PlayerCreate && pass != eOpeningSeq::CharaCreate) return session.Frames(1);
    session.Settle();
    session.Look("Start");
    if (pass == eOpeningSeq::PlayerCreate) {
        ChooseGodAndName(session);
        EditMember(session, 0);
        session.Tap("Status/Create");
    } else {
        for (int member = 1; member < 5; ++member) {
            while (CharaCreate_Manager::I()->GetState() == eCharaCreateState::CHARA_LIST)
                Step(session, fmt::format("Card{}", member));
            if (member % 2 == 1) Step(session, "Woman");
            while (IsNameTaken()) Step(session, "NameRow/Random");
            EditMember(session, member);
            Step(session, "Status/Create");
        }
        session.Tap("Party/Done");
    }
    session.WaitUntil([&] { return Session::Game().openingSeq != pass; }, "the creation to end");
}

void WatchEnding(Session& session, int slot) {
    session.Pause(20);
    session.Photograph("Credits");
    session.WaitUntil([] { return DialogMessageManager::I()->isActive(); }, "the end of the credits", 600);
    session.Settle();
    session.Look("Thanks");
    session.TapAt({0, 0});
    session.WaitFor("SaveSlotRow");
    session.Settle();
    TapSaveSlot(session, slot);
    session.Tap("Dialog/Set2/Button1");
    session.Settle();
    session.Look("Cleared");
    if (!Session::Game().saveSlotHeader.header.at(slot).ending) session.Fail("The cleared game was not saved");
    for (int presses = 0; presses < 3 && session.Scene() == "Ending"; ++presses) {
        session.PressBack();
        session.Pause(3);
    }
    session.WaitFor("Title/Touch");
}
