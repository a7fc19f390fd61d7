#include "player/acts/battle.h"

#include <algorithm>
#include <fstream>

#include "battle/flow/battle_manager.h"
#include "engine/base/json.h"
#include "player/acts/opening.h"
#include "player/session.h"
#include "rules/game.h"
#include "tables/Enemy.h"
#include "tables/EnemyUnit.h"

namespace {

constexpr int plainFights = 3;   // the first ones are won by attacks alone
constexpr int mostDefeats = 12;  // in a chapter
constexpr int manualEvery = 12;  // battles

BattleState State() { return BattleManager::Find() ? Battle().GetState() : BattleState::MAX; }
bool HasEnded() { return !BattleManager::Find() || State() == BattleState::RESULT || State() == BattleState::LOSE; }

bool HasBoss(EnemyUnitLabel unit) {
    return std::ranges::any_of(Rules::Row(unit).Enemy, [](EnemyLabel enemy) { return Rules::Row(enemy).BossFlag; });
}

// Returns false if the battle ends first.
bool AwaitTurn(Session& session) {
    const auto isAsked = [&] {
        return State() == BattleState::PLAYER && Battle().activeChara && session.controls.input.IsGateOpen();
    };
    session.WaitUntil([&] { return HasEnded() || isAsked(); }, "the command input", 300);
    return !HasEnded() && session.Settle();
}

// For bench/balance: the game as it was when the party first met this boss.
void RecordParty(const Journal& journal, EnemyUnitLabel unit) {
    const auto& snapshot = Session::Game().saveSlotData[GlobalDefine::SAVE_BATTLE_SLOT];
    if (!journal.options.folder.empty() && snapshot)
        std::ofstream(journal.options.folder / "bosses" / fmt::format("{}.json", NameOf(unit)))
            << Json::Write(*snapshot);
}

void SetTactics(Session& session, eAIType tactics) {
    if (Session::Game().battleAiType == tactics) return;
    session.Tap("Modes/Tactics");
    session.Settle();
    session.Look("Tactics");
    session.Tap(fmt::format("TacticsMenu/ListRow#{}", static_cast<int>(tactics)));
    if (State() == BattleState::PLAYER_AI) session.PressBack();
    AwaitTurn(session);
}

// Uses the first entry of the skill or item list on the target that is offered. Returns false if that is refused.
bool UseFirstOf(Session& session, const char* command, const std::string& menu) {
    session.Tap(command);
    session.Settle();
    if (State() == BattleState::PLAYER) return false;
    session.Look(menu);
    const CharacterInfo& member = *Battle().activeChara;
    for (const char* step : {"/ListRow#0", "/Ok"}) {
        if (session.CanPress(menu + step)) session.Tap(menu + step);
        session.Settle();
    }
    if (member.battleFuncParam.Type != eBattleFuncType::NONE) return true;
    while (State() != BattleState::PLAYER) {
        session.PressBack();
        session.Settle();
    }
    return false;
}

void CommandByHand(Session& session, int order) {
    session.Pause(0.5);
    if (order % 5 == 4 && UseFirstOf(session, "Commands/Item", "ItemMenu")) return;
    if (order % 2 == 1 && UseFirstOf(session, "Commands/Skill", "SkillMenu")) return;
    session.Tap(order % 5 == 2 ? "Commands/Guard" : "Commands/Attack");
}

// The automatic save is made at the touch of a monster, so the lost fight begins again.
void Flee(Session& session) {
    while (AwaitTurn(session)) session.Tap(session.CanPress("Commands/Escape") ? "Commands/Escape" : "Modes/Auto");
}

void Command(Session& session, bool isBoss) {
    const int battle = session.journal.battles;
    if (!AwaitTurn(session)) return;
    session.Look(isBoss ? NameOf(Battle().GetEnemyUnitLabel()) : Session::Game().enemyUnitBGName);
    if (session.wasDefeated) return Flee(session);
    if (battle <= plainFights && !isBoss) return void(session.Tap("Modes/AllAttack"));
    SetTactics(session, isBoss ? eAIType::Heal : eAIType::Normal);
    if (battle % manualEvery == 0 && !isBoss)
        for (int order = 0; order < 5 && AwaitTurn(session); ++order) CommandByHand(session, order);
    if (AwaitTurn(session)) session.Tap("Modes/Auto");
}

void ReadResults(Session& session) {
    session.Pause(2);
    if (BattleManager::Find()) session.Look("Victory");
    for (int taps = 0; BattleManager::Find(); ++taps) {
        session.TapAt({0, -320});
        for (int i = 0; i < 30 && BattleManager::Find(); ++i) session.Frames(1);
        if (taps < 2 && BattleManager::Find()) session.Look(fmt::format("Results{}", taps));
    }
}

// Returns true if the party was revived. Jewels are spent only on a fight that the last save could not get it out of.
bool AnswerDefeat(Session& session) {
    if (++session.journal.chapter.defeats > mostDefeats) session.Fail("The party keeps losing");
    if (session.journal.options.logsDays) fmt::print("    lost to {}\n", NameOf(Battle().GetEnemyUnitLabel()));
    session.WaitFor("ToTitle");
    session.Settle();
    session.Look("GameOver");
    const bool revives = std::exchange(session.wasDefeated, true) && session.CanPress("Revive");
    session.Tap(revives ? "Revive" : "ToTitle");
    session.Tap("Dialog/Set2/Button1");
    if (revives) return session.WaitUntil([] { return !HasEnded(); }, "the revival");
    ContinueGame(session);
    return false;
}

}  // namespace

void Fight(Session& session) {
    session.WaitUntil([] { return State() != BattleState::MAX && State() != BattleState::INIT; }, "the battle to open");
    const EnemyUnitLabel unit = Battle().GetEnemyUnitLabel();
    const bool isInArena = Session::Game().arenaLeague != ArenaLeagueLabel::NONE;
    ++session.journal.battles;
    ++session.journal.chapter.battles;
    if (HasBoss(unit) && !isInArena && session.journal.IsFirstTime(std::string(NameOf(unit))))
        RecordParty(session.journal, unit);

    do {
        Command(session, HasBoss(unit));
        session.WaitUntil(HasEnded, "the end of the battle", 1800);
    } while (State() == BattleState::LOSE && !isInArena && AnswerDefeat(session));
    if (State() == BattleState::RESULT) ReadResults(session);
    session.WaitUntil([] { return !BattleManager::Find(); }, "the battle to close");
}
