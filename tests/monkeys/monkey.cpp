#include "monkey.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <glm/trigonometric.hpp>

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/stage/canvas/button.h"
#include "ports/field.h"
#include "saving/m_save_load.h"
#include "saving/slot_store.h"

namespace {

constexpr double longestLock = 180;  // seconds of the game: the credits, or a long automatic battle

void CollectButtons(const Object& tree, std::vector<const Object*>& buttons) {
    if (!tree.IsActive()) return;
    if (const auto* button = tree.GetComponent<Button>(); button && button->IsInteractable()) buttons.push_back(&tree);
    for (const auto& child : tree.Children()) CollectButtons(*child, buttons);
}

// A saved game as text, without what changes by saving it again elsewhere.
std::string Comparable(SaveSlotData data) {
    data.CalendarTime = 0;
    data.playerPosition = {};
    data.playerRotation = {};
    return Json::Write(data);
}

}  // namespace

Monkey::Monkey(unsigned seed, const std::filesystem::path& playerFolder) : m_Seed(seed), m_Random(seed) {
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

void Monkey::Play() {
    if (CheckSlots().empty()) SavePreparedGames();
    const std::vector<int> slots = CheckSlots();
    const int slot = slots[Draw(std::ssize(slots))];
    Note(fmt::format("load {}", slot));
    if (!MSaveLoad::Load(slot)) Fail("The slot does not load");
    Ports::Field::SetWarpPosition(GlobalParam::I()->playerPosition);

    for (double lastOpen = world.clock.RealTime(); !world.WantsToQuit(); Act()) {
        if (controls.input.IsGateOpen()) lastOpen = world.clock.RealTime();
        if (world.clock.RealTime() - lastOpen > longestLock) Fail("The screen no longer takes input");
    }
}

glm::vec2 Monkey::AnyPoint() { return {Draw(1280) - 640, Draw(720) - 360}; }

void Monkey::Act() {
    const int kind = Draw(100);
    if (kind < 62) {
        TapAnyButton();
    } else if (kind < 74) {
        Note("tap anywhere");
        TapAt(AnyPoint());
    } else if (kind < 84) {
        Note("drag");
        const glm::vec2 from = AnyPoint();
        Drag(from, AnyPoint());
    } else if (kind < 88) {
        Note("back");
        controls.input.PressBack();
    } else if (Ports::Field::hasPlayer()) {
        const float angle = glm::radians(static_cast<float>(Draw(360)));
        Note("walk");
        HoldStick({std::cos(angle), std::sin(angle)}, 10 + Draw(90));
    }
    // Often the next action comes while the screen still changes, and sometimes after one slow frame.
    Frames(Draw(3) ? Draw(4) : Draw(30));
    if (Draw(20) == 0) Frames(1, 0.3);
}

void Monkey::TapAnyButton() {
    std::vector<const Object*> buttons;
    for (const std::string& scene : world.LoadedScenes())
        if (const Object* root = world.FindScene(scene)) CollectButtons(*root, buttons);
    std::ranges::shuffle(buttons, m_Random);
    const auto button = std::ranges::find_if(buttons, [](const Object* object) { return CanTap(*object); });
    if (button == buttons.end() || !controls.input.IsGateOpen()) return Frames(2);

    const glm::vec2 point = CenterOf(**button);
    const int taps = 1 + (Draw(3) == 0);  // lists act on the second tap
    Note(fmt::format("{}x {}/{}", taps, (*button)->Parent()->Name(), (*button)->Name()));
    for (int i = 0; i < taps; ++i) TapAt(point);
}
