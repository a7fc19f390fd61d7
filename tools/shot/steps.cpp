#include "steps.h"

#include <algorithm>
#include <fmt/core.h>

#include "battle/flow/battle_manager.h"
#include "battle/rules/skill_rules.h"
#include "core/game/global_param.h"
#include "core/scenes/mmenu.h"
#include "engine/stage/canvas/canvas.h"
#include "pilot/battles.h"
#include "pilot/maps.h"
#include "rules/m_func.h"
#include "script/scp_controller.h"
#include "studio.h"

namespace {

using Value = const std::string&;

std::pair<std::string, std::string> SplitAtColon(Studio& studio, Value value) {
    const auto colon = value.find(':');
    if (colon == value.npos) studio.Fail("\"" + value + "\" needs a colon");
    return {value.substr(0, colon), value.substr(colon + 1)};
}

void SetLanguage(Studio& studio, Value value) {
    if (value != "JP" && value != "EN") studio.Fail("no language \"" + value + "\"");
    studio.setup.language = value == "JP" ? Language::JP : Language::EN;
    studio.SwitchLanguage(studio.setup.language);
}

void SetSize(Studio& studio, Value value) {
    std::string size = value;
    std::ranges::replace(size, 'x', ',');
    SetCurrentScreen(ScreenSize::OfWindow(studio.Parse<glm::vec2>(size)));
}

void BeginGame(Studio& studio, Value value) {
    if (value != "" && value != "new" && value != "late") studio.Fail("no prepared game \"" + value + "\"");
    studio.StartWholeGame();
    if (!value.empty()) studio.Begin(value == "late" ? PreparedGame::LateGame : PreparedGame::NewParty);
}

void SetFlag(Studio& studio, Value value) {
    const auto [name, number] = SplitAtColon(studio, value);
    MFunc::SetFlagParam(studio.Parse<FlagLabel>(name), studio.Parse<int>(number));
}

void HurtParty(Studio& studio, Value) {
    for (int share = 0; CharacterInfo & member : GlobalParam::I()->playerInfo) {
        member.saveParam.hpNow = member.saveParam.hpNow * (4 - share) / 4;
        member.saveParam.mpNow = member.saveParam.mpNow * ++share / 5;
    }
}

void OpenMenu(Studio& studio, Value) {
    MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, nullptr);
    studio.Settle();
}

void Wield(Studio& studio, Value value) {
    GlobalParam::I()->playerInfo[0].saveParam.equip[0] = {.label = studio.Parse<EquipLabel>(value)};
}

// Also enemies' skills and those not learned, which no menu offers.
void Perform(Studio& studio, Value value) {
    if (!AwaitCommandInput(studio)) return;
    const auto skill = studio.Parse<SkillLabel>(value);
    const bool isEnemys = value.find("_ENEMY_") != value.npos;
    BattleManager& battle = Battle();
    for (CharacterInfo* member : battle.playerList) member->battleFuncParam.SetGuard();
    CharacterInfo& user = isEnemys ? *battle.enemyList.front() : *battle.activeChara;
    user.saveParam.skillList.Add(skill, 1);
    const int row = MBattleSkill::IsSummon(skill) ? 0 : 1;
    user.battleFuncParam.SetSkill(skill, 1, row);
    user.turnFunc = true;
    battle.AITargetX = 1;
    battle.AITargetY = row;
    battle.activeChara = &user;
    battle.ChangeState(BattleState::ACT_SKILL);
}

void Crowd(Studio& studio, Value value) {
    for (int cell = 0; cell < 9; ++cell)
        if (std::ranges::count(Battle().enemyList, cell, &CharacterInfo::battleNo) == 0)
            Battle().CreateEnemy(studio.Parse<EnemyLabel>(value), cell, Battle().enemyList.front()->saveParam.lv);
}

void Film(Studio& studio, Value value) {
    const auto [prefix, timing] = SplitAtColon(studio, value);
    const glm::ivec2 pictures = studio.Parse<glm::vec2>(timing);
    for (int i = 0; i < pictures.x; ++i) {
        studio.Draw(fmt::format("{}{:02}.png", prefix, i));
        studio.Frames(pictures.y);
    }
}

void TapStep(Studio& studio, Value value) {
    if (value.find(',') != value.npos)
        studio.TapAt(studio.PointOf(value));
    else
        studio.Tap(value);
}

void DragStep(Studio& studio, Value value) {
    const auto [from, to] = SplitAtColon(studio, value);
    studio.Drag(studio.PointOf(from), studio.PointOf(to));
}

void HoldStick(Studio& studio, Value value) {
    const auto [direction, frames] = SplitAtColon(studio, value);
    studio.HoldStick(studio.Parse<glm::vec2>(direction), studio.Parse<int>(frames));
}

void PrintTree(const Object& object, int depth) {
    if (!object.IsActive()) return;
    const glm::vec2 center = Pilot::CenterOf(object), size = object.Size();
    fmt::print("{:{}}{} at {:.0f},{:.0f} size {:.0f},{:.0f}\n", "", depth, object.Name(), center.x, center.y, size.x,
               size.y);
    for (const auto& child : object.Children()) PrintTree(*child, depth + 1);
}

constexpr Step steps[] = {
    {"lang=JP", "the language, JP or EN; also in the middle", SetLanguage},
    {"size=2340x1080", "of the window; 1280x720 at first", SetSize},
    {"back=#336677", "the colour behind templates", [](Studio& s, Value v) { s.background = s.Parse<Color>(v); }},
    {"scene=NAME", "loads a scene without starting the game", [](Studio& s, Value v) { s.LoadLooseScene(v); }},
    {"map=GRASSLAND_A01", "shows a map's scenery without the game; NAME:hard in that light",
     [](Studio& s, Value v) { s.ShowMap(v); }},
    {"at=12,5", "looks at that column and row of the map's plan as the player does",
     [](Studio& s, Value v) { s.ShownMap().LookAt(s.Parse<glm::vec2>(v)); }},
    {"above", "shows the whole map, with its things named and its walkable ground dotted",
     [](Studio& s, Value) { s.ShownMap().LookFromAbove(); }},
    {"debug", "before \"game\": sets the build flag DEBUG_MODE", [](Studio& s, Value) { s.setup.debugMode = true; }},
    {"game=late", "starts the whole game up to its title; =new or =late then prepares a party", BeginGame},
    {"flag=Flag_011:1", "sets a flag of the running game", SetFlag},
    {"hurt", "leaves the members with different shares of HP and MP, the last one fallen", HurtParty},
    {"open=Town_05", "changes the scene and waits until it accepts input", [](Studio& s, Value v) { s.Open(v); }},
    {"dungeon=DUNGEON_01_GRASSLAND_A_N", "sets out for it and waits until the player can walk",
     [](Studio& s, Value v) { SetOutFor(s, s.Parse<DungeonLabel>(v)), AwaitControl(s); }},
    {"stand=TREASURE_GRASSLAND_A01_01", "puts the player in front of that thing of the map",
     [](Studio& s, Value v) { StandBefore(s, v); }},
    {"menu", "opens the menu over the scene", OpenMenu},
    {"battle=ENEMY_UNIT_001", "starts a fight over the scene and waits for its first round",
     [](Studio& s, Value v) { StartBattle(s, s.Parse<EnemyUnitLabel>(v)); }},
    {"command", "waits until the battle asks for a command", [](Studio& s, Value) { AwaitCommandInput(s); }},
    {"perform=SKILL_085_SAGE_VOLCANO", "lets the asked member, or the first enemy, use a skill at once", Perform},
    {"auto", "fights in automatic mode until the battle is decided", [](Studio& s, Value) { FightAutomatically(s); }},
    {"crowd=ENEMY_037", "puts that monster on every free cell of the enemies", Crowd},
    {"wield=EQUIP_BOW_01", "puts a weapon into the first member's hand", Wield},
    {"film=/tmp/hit:12,3", "draws 12 pictures, 3 frames apart: /tmp/hit00.png and on", Film},
    {"script=MainEvent_001", "starts a script",
     [](Studio& s, Value v) { ScpController::I()->SetData(s.Parse<ScpLabel>(v)); }},
    {"read", "taps through the running script", [](Studio& s, Value) { s.ReadScript(); }},
    {"until=PATH", "waits for an active object", [](Studio& s, Value v) { s.WaitFor(v, 100), s.Frames(2); }},
    {"wait=30", "so many frames of a thirtieth of a second", [](Studio& s, Value v) { s.Frames(s.Parse<int>(v)); }},
    {"settle", "waits until the screen accepts input and its panels rest", [](Studio& s, Value) { s.Settle(); }},
    {"tap=PATH", "taps an object; tap=100,-50 a point from the screen's centre", TapStep},
    {"text=New Game", "taps the label that says this", [](Studio& s, Value v) { s.TapText(v); }},
    {"drag=0,0:0,200", "from one point or object to another", DragStep},
    {"stick=1,0:30", "holds the stick for so many frames", HoldStick},
    {"key=back", "the back key", [](Studio& s, Value) { s.controls.input.PressBack(), s.Frames(2); }},
    {"tree=PATH", "prints the active objects below one",
     [](Studio& s, Value v) { s.WaitFor(v), PrintTree(*s.Find(v), 0); }},
};

}  // namespace

std::span<const Step> AllSteps() { return steps; }
