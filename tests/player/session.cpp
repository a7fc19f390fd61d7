#include "player/session.h"

#include <algorithm>
#include <cstdio>

#include "battle/flow/battle_manager.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/layout_check.h"
#include "engine/stage/text/label.h"
#include "field/player/map_player_controller.h"
#include "pilot/photographer.h"
#include "pilot/screens.h"
#include "player/acts/battle.h"
#include "player/acts/opening.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/lists/infinite_scroll.h"

namespace {

constexpr int framesPerSecond = 30, patience = 60;           // seconds
constexpr int longestSitting = 12 * 3600;                    // seconds; the player quits every few days
constexpr double thinkingTime = 0.3, lettersPerSecond = 40;  // after the text was typed
constexpr glm::vec2 messageWindow{0, -260};

bool IsDialogOpen() { return DialogMessageManager::Find() && DialogMessageManager::I()->isActive(); }
bool IsOnMap(const World& world) { return MapPlayerController::Find() && !world.IsSceneLoaded("Menu"); }

bool HasName(const Object& row, const std::string& name) {
    if (!row.IsActive()) return false;
    const auto* label = row.GetComponent<Label>();
    if (label && label->IsEnabled() && (label->Text() == name || label->Text() == name + "+"))
        return true;  // "+": mastered
    return std::ranges::any_of(row.Children(), [&](const auto& child) { return HasName(*child, name); });
}

// Rows beyond the end of a list are transparent, and keep their old texts.
bool IsShown(const Object& row) {
    const auto* group = row.GetComponent<AlphaGroup>();
    return row.IsActive() && (!group || group->alpha > 0);
}

std::vector<Object*> RowsOf(const Object& content) {
    std::vector<Object*> rows;
    for (const auto& child : content.Children())
        if (const auto* row = child->GetComponent<InfiniteScrollItemBase>(); row && IsShown(*child))
            rows.push_back(child.get());
    return rows;
}

}  // namespace

void Journal::Report(const std::string& fault) {
    if (faults.insert(fault).second) fmt::print(stderr, "Fault on day {}: {}\n", day, fault);
}

void Session::Fail(const std::string& why) {
    if (journal.photographer) journal.photographer->Save(journal.options.folder / "stuck.png");
    throw Stuck(fmt::format("In {} on day {}: {}", ScreenName(), journal.day, why));
}

void Session::Confirm(Deed deed, bool hadEffect) {
    if (!hadEffect) Fail(fmt::format("The attempt to {} did not have its effect", deed.name));
    journal.checklist.Tick(deed);
}

std::string Session::ScreenName() const {
    for (const char* overlay : {"Menu", "Battle"})
        if (world.IsSceneLoaded(overlay)) return overlay;
    return Scene();
}

std::size_t Session::Fingerprint() const {
    std::string state = fmt::format("{}{}", Scene(), fmt::join(ShownTexts(), ""));
    if (const auto* player = MapPlayerController::Find())
        state += fmt::format("{:.0f},{:.0f}", player->Position().x, player->Position().z);
    if (BattleManager::Find())
        for (const CharacterInfo* enemy : Battle().enemyList) state += std::to_string(enemy->saveParam.hpNow);
    return std::hash<std::string>()(state);
}

// The game advances when it shows something that it has not shown within the last minute.
void Session::AfterFrame() {
    if (journal.options.afterFrame) journal.options.afterFrame(*this);
    if (SceneChangeManager::Find()) journal.chapter.ledger.Watch(Scene());
    if (m_Frames % 4 == 0) journal.checklist.See(ScreenInFront());
    if (++m_Frames % framesPerSecond != 0 || !SceneChangeManager::Find()) return;
    if (m_Frames > longestSitting * framesPerSecond) Fail("The player goes round in circles");
    const std::size_t state = Fingerprint();
    if (std::ranges::count(m_RecentStates, state) == 0 || Scene() == "Ending") m_LastAdvance = m_Frames;
    m_RecentStates.push_back(state);
    if (m_RecentStates.size() > patience) m_RecentStates.pop_front();
    if (m_Frames - m_LastAdvance > patience * framesPerSecond)
        Fail(fmt::format("Nothing has advanced for a minute. Shown: {}", fmt::join(ShownTexts(), " | ")));
}

void Session::Look(std::string_view name) {
    for (const std::string& fault : FindLayoutFaults())
        if (fault.find("/Notices/") == std::string::npos || !fault.ends_with("safe area"))  // they slide in at any time
            journal.Report(ScreenName() + ": " + fault);
    Photograph(name);
}

// What looks the same on every map is taken once, but each map's scenes of the story are taken.
void Session::Photograph(std::string_view name) {
    const bool isOnMap = IsOnMap(world) && !BattleManager::Find() && name != "Message";
    std::string file = fmt::format("{}-{}", isOnMap ? "Map" : ScreenName(), name.substr(0, name.find('#')));
    std::ranges::replace(file, '/', '-');
    if (journal.photographer && journal.pictures.insert(file).second)
        journal.photographer->Save(journal.options.folder / "pictures" /
                                   fmt::format("{:03}-{}.png", journal.pictures.size(), file));
}

Object* Session::FindPressable(std::string_view path) const {
    for (Object* object : FindAll(path)) {
        const auto* button = object->GetComponent<Button>();
        if (CanTap(*object) && (!button || button->IsInteractable())) return object;
    }
    return nullptr;
}

void Session::AnswerDialog() {
    if (!controls.input.IsGateOpen()) return Frames(1);
    Pause(0.6);
    if (!IsDialogOpen() || !controls.input.IsGateOpen()) return;
    Look("Dialog");
    for (const char* yes : {"Dialog/Set3/Button2", "Dialog/Set2/Button1", "Dialog/Set1/Button0", "Dialog/List/Ok"})
        if (const Object* button = FindPressable(yes)) return TapAt(CenterOf(*button));
    TapAt({0, 0});
}

// Takes the first answer of every choice.
void Session::ReadOn() {
    const ScpController& script = *ScpController::I();
    const auto* choice = SelectWindowController::Find();
    const auto* answer = choice ? choice->GetObject().GetComponentInChildren<Button>() : nullptr;
    if (answer && answer->IsRunning() && CanTap(answer->GetObject())) {
        const glm::vec2 point = CenterOf(answer->GetObject());
        Pause(1);
        Look("Choice");
        TapAt(point);
    } else if (script.MessageSeq == eMsgSeq::WAIT || script.screenTapWaitState == 1) {
        Pause(thinkingTime + static_cast<double>(script.MessageText_en.size()) / lettersPerSecond);
        if (script.MessageSeq == eMsgSeq::WAIT) Look("Message");
        TapAt(messageWindow);
    } else {
        Frames(1);
    }
}

bool Session::HandleInterruption() {
    if (BattleManager::Find())
        Fight(*this);
    else if (IsDialogOpen())
        AnswerDialog();
    else if (Scene() == "CharaCreate")
        CreateCharacters(*this);
    else if (ScpController::I()->isEnable())
        ReadOn();
    else
        return false;
    return true;
}

void Session::Proceed() {
    const auto isInControl = [&] {
        const auto* player = IsOnMap(world) ? MapPlayerController::Find() : nullptr;
        return SceneChangeManager::I()->isIdle() && controls.input.IsGateOpen() && (!player || !player->IsFrozen());
    };
    for (int calmFrames = 0; calmFrames < 4 && Scene() != "Ending";) {
        if (HandleInterruption()) {
            calmFrames = 0;
            continue;
        }
        calmFrames = isInControl() ? calmFrames + 1 : 0;
        Frames(1);
    }
    if (!IsOnMap(world) && Scene() != "Ending") Settle();
}

void Session::Press(std::string_view path) {
    if (const Object* command = IsOnMap(world) ? Find(path) : nullptr) {
        TapAt(CenterOf(*command));  // at once, because monsters do not wait; one may still come first
    } else {
        Pause(thinkingTime);
        Tap(path);
    }
    Proceed();
    if (Scene() != "Ending") Look(path);
}

bool Session::PressIfPossible(std::string_view path) {
    if (!CanPress(path)) return false;
    Press(path);
    return true;
}

void Session::Back() {
    if (IsOnMap(world))
        controls.input.PressBack();
    else
        PressBack();
    Proceed();
}

void Session::Choose(Object& row, const std::function<bool()>& isChosen) {
    const glm::vec2 point = CenterOf(row);
    const std::string name = row.Name();
    for (int taps = 0; !isChosen(); ++taps) {
        if (taps == 2) Fail(fmt::format("Two taps on {} did not choose it", name));
        Pause(thinkingTime);
        TapAt(point);
        Proceed();
        Look(name);
    }
}

void Session::Choose(std::string_view path, const std::function<bool()>& isChosen) {
    WaitUntil([&] { return CanPress(path); }, path, 5);
    Choose(*FindPressable(path), isChosen);
}

// Drags the content up (1) or down (-1) by most of the view's height.
void Session::Scroll(const ScrollView& view, float direction) {
    const glm::vec2 center = CenterOf(view.GetObject()), half(0, direction * view.GetObject().Size().y * 0.35f);
    Drag(center - half, center + half, 10);
    WaitUntil([&] { return !view.IsMoving(); }, "the list to stop");
}

void Session::ScrollTo(const Object& object) {
    const auto& view = *object.GetComponentInParent<ScrollView>();
    const auto offset = [&] { return CenterOf(object).y - CenterOf(view.GetObject()).y; };
    while (std::abs(offset()) >= view.GetObject().Size().y / 2 - 12) Scroll(view, offset() < 0 ? 1 : -1);
}

// `compare` returns 0 for the wanted row, and a negative number if that is known to be further up.
Object* Session::FindRow(std::string_view list, const std::function<int(Object& row)>& compare) {
    const Object* content = Find(fmt::format("{}/Rows", list));
    if (!content) return nullptr;
    const auto& view = *content->GetComponentInParent<ScrollView>();
    for (bool hasSeenTop = false;;) {
        const auto rows = RowsOf(*content);
        const auto found = std::ranges::find_if(rows, [&](Object* row) { return compare(*row) == 0; });
        hasSeenTop |= view.Position() < 1;
        if (found != rows.end()) {
            ScrollTo(**found);
            return *found;
        } else if (!hasSeenTop && (rows.empty() || compare(*rows.front()) < 0)) {
            Scroll(view, -1);
        } else if (view.Position() < view.MaxPosition() - 1) {
            hasSeenTop = true;
            Scroll(view, 1);
        } else {
            return nullptr;
        }
    }
}

Object& Session::RowAt(std::string_view list, int index) {
    Object* row =
        FindRow(list, [&](Object& each) { return index - each.GetComponent<InfiniteScrollItemBase>()->Number; });
    if (!row) Fail(fmt::format("{} has no row {}", list, index));
    return *row;
}

Object& Session::RowNamed(std::string_view list, const std::string& name) {
    Object* row = FindRow(list, [&](Object& each) { return HasName(each, name) ? 0 : -1; });
    if (!row) Fail(fmt::format("{} has no row \"{}\"", list, name));
    return *row;
}

void Session::SetQuantity(int count) {
    const auto shown = [&] { return std::stoi(TextOf("Steps/Number")); };
    for (int before = -1; shown() != count && shown() != before;) {
        before = shown();
        const int missing = count - before;
        Tap(missing >= 10 ? "Steps/Plus10" : missing > 0 ? "Steps/Plus1" : "Steps/Minus1");
    }
}
