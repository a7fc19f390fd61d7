#include "monkey.h"

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <fmt/format.h>
#include <glm/trigonometric.hpp>

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"
#include "engine/stage/canvas/button.h"
#include "field/events/map_event_base.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "pilot/maps.h"
#include "pilot/screens.h"
#include "ports/field.h"
#include "ports/ui.h"
#include "saving/m_save_load.h"
#include "saving/slot_store.h"
#include "town/hub/dungeon_rules.h"

namespace {

// Seconds of the game.
constexpr double longestLock = 180;  // the credits, or a long automatic battle
constexpr double longestStay = 1200;

void CollectButtons(const Object& tree, std::vector<const Object*>& buttons) {
    if (!tree.IsActive()) return;
    if (const auto* button = tree.GetComponent<Button>(); button && button->IsInteractable()) buttons.push_back(&tree);
    for (const auto& child : tree.Children()) CollectButtons(*child, buttons);
}

bool LeadsOut(const Object& button) { return button.Name() == "Home" || button.Name() == "Back"; }

void BringPartyNearDefeat() {
    GlobalParam::I()->battleEMuteki = true;
    for (CharacterInfo& member : GlobalParam::I()->playerInfo)
        member.saveParam.hpNow = std::min(member.saveParam.hpNow, 1);
}

// A saved game as text, without its play time.
std::string Comparable(SaveSlotData data) {
    data.CalendarTime = 0;
    return Json::Write(data);
}

}  // namespace

Monkey::Monkey(unsigned seed, const std::filesystem::path& playerFolder, Logbook& logbook)
    : m_Seed(seed), m_Random(seed), m_Logbook(logbook), m_Screens(AllScreens()), m_LastSeen(Logbook::noScreen) {
    Log::SetListener([this](Log::Level level, std::string_view line) {
        if (level != Log::Level::Notice && !IsOrdinarySoundWarning(line)) Fail(fmt::format("The log says: {}", line));
    });
    Start({.language = Draw(2) ? Language::JP : Language::EN, .playerFolder = playerFolder});
}

void Monkey::Fail(const std::string& why) {
    fmt::print(stderr, "Run {}: {}\n  scenes: {}\n  last actions: {}\n  shown: {}\n", m_Seed, why,
               fmt::join(world.LoadedScenes(), " "), fmt::join(m_LastActions, ", "), fmt::join(ShownTexts(), " | "));
    std::_Exit(1);
}

void Monkey::AfterFrame() {
    const auto screen = std::ranges::find(m_Screens, ScreenInFront());
    m_Logbook.screen = screen == m_Screens.end() ? Logbook::noScreen : static_cast<int>(screen - m_Screens.begin());
    if (screen != m_Screens.end()) m_LastSeen[m_Logbook.screen] = world.clock.RealTime();
    ++m_Logbook.frames;
    // The supervisor's kills would seldom hit the screens that pass quickly.
    if (m_Logbook.isLate && Counts().kills == 0 && Draw(20) == 0) {
        ++Counts().kills;
        std::raise(SIGKILL);
    }
}

void Monkey::Note(std::string action) {
    m_LastActions.push_back(std::move(action));
    if (m_LastActions.size() > 14) m_LastActions.pop_front();
}

void Monkey::SavePreparedGames() {
    for (int slot = 0; const PreparedGame game : {PreparedGame::NewParty, PreparedGame::LateGame}) {
        Begin(game);
        if (!MSaveLoad::Save(slot++, false, 0)) Fail("A prepared game cannot be saved");
    }
}

// Every listed slot must load, and saving it again must change nothing. The retry's slot serves as scratch space, since
// loading it changes no scene.
std::vector<int> Monkey::CheckSlots() {
    constexpr int scratch = GlobalDefine::SAVE_BATTLE_SLOT;
    SlotStore& store = SlotStore::I();
    std::vector<int> slots;
    for (int slot = 0; slot < scratch; ++slot) {
        if (!store.Headers().header[slot].enabled) continue;
        const SaveSlotData* saved = store.Read(slot);
        if (!saved) Fail(fmt::format("Slot {} is listed but cannot be read", slot));
        const bool isSavedAgain = store.Write(scratch, *saved, store.Headers()) && MSaveLoad::Load(scratch) &&
                                  MSaveLoad::Save(scratch, false, 0);
        if (!isSavedAgain || Comparable(*store.Read(scratch)) != Comparable(*saved))
            Fail(fmt::format("Slot {} changes when it is loaded and saved again", slot));
        slots.push_back(slot);
    }
    return slots;
}

// Random taps alone would seldom get into a dungeon or see the credits.
void Monkey::ChooseBeginning(int slot) {
    const int kind = Draw(20);
    if (kind < 3) return Note("start on the title");
    Note(fmt::format("load {}", slot));
    if (!MSaveLoad::Load(slot)) Fail("The slot does not load");
    Ports::Field::SetWarpPosition(GlobalParam::I()->playerPosition);
    if (kind >= 9) return;

    Frames(60);
    const auto dungeons = DungeonRules::OpenDungeons(kind == 8);
    if (ScreenInFront() != "Town/Map" || !Settle() || ScreenInFront() != "Town/Map") return;
    if (kind == 3 || !dungeons.empty()) Ports::HeaderBar::EndAnimation(true);  // as on every way out of the town
    if (kind == 3) {
        Note("go to the credits");
        Open("Ending");
    } else if (!dungeons.empty()) {
        Note("set out");
        SetOutFor(*this, dungeons[Draw(std::ssize(dungeons))]);
    }
}

void Monkey::Play() {
    std::vector<int> slots = CheckSlots();
    if (slots.empty()) {
        SavePreparedGames();
        slots = CheckSlots();
    }
    ChooseBeginning(slots[Draw(std::ssize(slots))]);
    m_LastInput = world.clock.RealTime();
    for (; !world.WantsToQuit(); Act()) WatchProgress();
}

// The game is stuck if its input stays off, or if nothing leads away from one or two screens: the back key may still
// open and close the menu under a window that no longer closes.
void Monkey::WatchProgress() {
    const double now = world.clock.RealTime();
    if (controls.input.IsGateOpen()) m_LastInput = now;
    std::array<double, 3> latest{};
    std::ranges::partial_sort_copy(m_LastSeen, latest, std::greater());
    const double danger = std::max((now - m_LastInput) / longestLock, (now - latest.back()) / longestStay);
    m_Logbook.mayBeStuck = danger > 0.1;
    if (danger > 1) Fail("The screen no longer takes input");
}

// It lingers on screens that have had fewer taps than the average.
bool Monkey::WantsToStay() const {
    int taps = 0;
    for (std::size_t i = 0; i < m_Screens.size(); ++i) taps += m_Logbook.screens.at(i).taps;
    return Counts().taps <= taps / std::ssize(m_Screens);
}

glm::vec2 Monkey::AnyPoint() { return {Draw(1280) - 640, Draw(720) - 360}; }

void Monkey::Act() {
    if (ScreenInFront() == "Battle/Commands" && Draw(25) == 0) BringPartyNearDefeat();
    const int kind = Draw(100);
    const int backShare = ScreenInFront() == "Title" ? Draw(20) == 0 : WantsToStay() ? 2 : 10;  // the title would quit
    if (ScreenInFront() == "Map" && Draw(2)) {
        Walk();
    } else if (kind < 12) {
        Note("tap anywhere");
        ++Counts().taps;
        TapAt(AnyPoint());
    } else if (kind < 22) {
        Note("drag");
        ++Counts().drags;
        const glm::vec2 from = AnyPoint();
        Drag(from, AnyPoint());
    } else if (kind < 22 + backShare) {
        Note("back");
        ++Counts().backs;
        controls.input.PressBack();
    } else {
        TapAnyButton();
    }
    // Often the next action comes while the screen still changes, and sometimes after one slow frame.
    Frames(Draw(3) ? Draw(4) : Draw(30));
    if (Draw(20) == 0) Frames(1, 0.3);
}

// Half of the walks start beside a monster, a chest, an exit or the like.
void Monkey::Walk() {
    const MapPlayerController& player = *MapPlayerController::I();
    if (Draw(2) && player.GetPhase() == MapPlayerController::ePhase::Active && !player.IsFrozen()) {
        const auto things = MapController::I()->GetObject().Parent()->Children();
        const Object& thing = *things[Draw(std::ssize(things))];
        if (thing.GetComponent<MapEventBase>()) {
            Note("stand at " + thing.Name());
            return StandAt(*this, thing.WorldPosition() - glm::vec3(0, 0, 1));
        }
    }
    const float angle = glm::radians(static_cast<float>(Draw(360)));
    Note("walk");
    HoldStick({std::cos(angle), std::sin(angle)}, 10 + Draw(60));
}

void Monkey::TapAnyButton() {
    std::vector<const Object*> buttons;
    for (const std::string& scene : world.LoadedScenes())
        if (const Object* root = world.FindScene(scene)) CollectButtons(*root, buttons);
    if (WantsToStay() && Draw(4)) std::erase_if(buttons, [](const Object* object) { return LeadsOut(*object); });
    std::ranges::shuffle(buttons, m_Random);
    const auto button = std::ranges::find_if(buttons, [](const Object* object) { return CanTap(*object); });
    if (button == buttons.end()) return Frames(2);

    ++Counts().taps;
    const glm::vec2 point = CenterOf(**button);
    const int taps = 1 + (Draw(3) == 0);  // lists act on the second tap
    Note(fmt::format("{}x {}/{}", taps, (*button)->Parent()->Name(), (*button)->Name()));
    for (int i = 0; i < taps; ++i) TapAt(point);
}
