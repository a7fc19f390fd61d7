/*
 * Plays one battle through the game's own controls, from the first open state until the battle
 * manager is gone. Fight counts the battle, then alternates between Command, which gives the
 * orders, and a wait for the end. A defeat outside the arena goes to AnswerDefeat, whose answer
 * decides whether Command runs again on the same battle. The journal's battle counter selects the
 * style of play, and session.wasDefeated carries a defeat over into later battles, which are then
 * fled from.
 */
#include "player/acts/battle.h"

#include <algorithm>
#include <fstream>

#include "battle/flow/battle_manager.h"
#include "engine/base/text/json.h"
#include "player/acts/opening.h"
#include "player/plans/party.h"
#include "player/session.h"
#include "rules/game.h"
#include "tables/Dungeon.h"
#include "tables/Enemy.h"
#include "tables/EnemyUnit.h"

namespace {

constexpr int plainFights = 3;   // the first ones are won by attacks alone
constexpr int mostDefeats = 12;  // in a chapter
constexpr int manualEvery = 12;  // battles

// MAX stands for "no battle manager", so callers can compare states without checking for the
// manager first.
BattleState State() { return BattleManager::Find() ? Battle().GetState() : BattleState::MAX; }
// A vanished manager counts as an end too; otherwise a wait would hang when the battle closes
// without stopping at its result.
bool HasEnded() { return !BattleManager::Find() || State() == BattleState::RESULT || State() == BattleState::LOSE; }

bool HasBoss(EnemyUnitLabel unit) {
    return std::ranges::any_of(Rules::Row(unit).Enemy, [](EnemyLabel enemy) { return Rules::Row(enemy).BossFlag; });
}

// Returns false if the battle ends first.
bool AwaitTurn(Session& session) {
    // The state alone is not enough: a tap needs an active character to command and an open input
    // gate.
    const auto isAsked = [&] {
        return State() == BattleState::PLAYER && Battle().activeChara && session.controls.input.IsGateOpen();
    };
    session.WaitUntil([&] { return HasEnded() || isAsked(); }, "the command input", 300);
    return !HasEnded() && session.Settle();
}

// For bench/balance: the game as it was when the party first met this boss.
void RecordParty(const Journal& journal, EnemyUnitLabel unit) {
    // The party is taken from the battle save slot, not from the running game. With no output
    // folder or an empty slot nothing is written.
    const auto& snapshot = Session::Game().saveSlotData[GlobalDefine::SAVE_BATTLE_SLOT];
    if (!journal.options.folder.empty() && snapshot)
        std::ofstream(journal.options.folder / "bosses" / fmt::format("{}.json", NameOf(unit)))
            << Json::Write(*snapshot);
}

void SetTactics(Session& session, eAIType tactics) {
    // Returning early matters, because the menu is opened only for a real change.
    if (Session::Game().battleAiType == tactics) return;
    session.Tap("Modes/Tactics");
    session.Settle();
    session.Look("Tactics");
    // The row number is the enum value, so the list must keep the order of eAIType.
    session.Tap(fmt::format("TacticsMenu/ListRow#{}", static_cast<int>(tactics)));
    // The list can still be open after the choice. It is closed, and the command input awaited
    // again, before the result is checked.
    if (State() == BattleState::PLAYER_AI) session.PressBack();
    AwaitTurn(session);
    session.Confirm("change tactics", Session::Game().battleAiType == tactics);
}

// Uses the first entry of the skill or item list on the target that is offered. Returns false if that is refused.
bool UseFirstOf(Session& session, const char* command, const std::string& menu) {
    session.Tap(command);
    session.Settle();
    // Still in PLAYER means that the tap opened no list, so there is nothing to back out of.
    if (State() == BattleState::PLAYER) return false;
    session.Look(menu);
    // Bound before the taps, so the check below still looks at this member if activeChara moves on
    // to the next one.
    const CharacterInfo& member = *Battle().activeChara;
    for (const char* step : {"/ListRow#0", "/Ok"}) {
        if (session.CanPress(menu + step)) session.Tap(menu + step);
        session.Settle();
    }
    if (member.battleFuncParam.Type != eBattleFuncType::NONE) return true;
    // Back out of every open list, so that the caller can give this member another command.
    while (State() != BattleState::PLAYER) {
        session.PressBack();
        session.Settle();
    }
    return false;
}

// The order number modulo 5 picks the command: 1 is a skill, 2 is guard, 3 is an item, 0 and 4 are
// attacks. A refused skill or item falls through to the attack, so the member always gets an
// order.
void CommandByHand(Session& session, int order) {
    session.Pause(0.5);
    // A reference to this member's command, taken before the taps so that it does not follow
    // activeChara.
    const eBattleFuncType& command = Battle().activeChara->battleFuncParam.Type;
    if (order % 5 == 3 && UseFirstOf(session, "Commands/Item", "ItemMenu"))
        return session.Confirm("use an item in battle", command == eBattleFuncType::ITEM);
    if (order % 5 == 1 && UseFirstOf(session, "Commands/Skill", "SkillMenu"))
        return session.Confirm("use a skill in battle", command == eBattleFuncType::SKILL);
    const bool guards = order % 5 == 2;
    session.Tap(guards ? "Commands/Guard" : "Commands/Attack");
    session.Confirm(guards ? Deed("guard") : Deed("attack"),
                    command == (guards ? eBattleFuncType::GARD : eBattleFuncType::ATK));
}

// The automatic save is made at the touch of a monster, so the lost fight begins again.
void Flee(Session& session) {
    while (AwaitTurn(session)) session.Tap(session.CanPress("Commands/Escape") ? "Commands/Escape" : "Modes/Auto");
    // RESULT is also reached by winning, for instance through Auto when escape is not offered;
    // resultEscape tells the two apart.
    if (State() == BattleState::RESULT && Battle().resultEscape) session.journal.checklist.Tick("flee");
}

// Only hard dungeons count, and the gap must exceed 10 levels: a party at level 30 is outmatched
// by enemies of level 41, but not of level 40.
bool IsOutmatched() {
    const db::Dungeon& dungeon = Rules::Row(Session::Game().dungeonLabel);
    return dungeon.HardFlag && dungeon.EnemyLv > Plans::PartyLevel() + 10;
}

void Command(Session& session, bool isBoss) {
    // Fight has already counted this battle, so the first one is number 1 and battles 1 to 3 are
    // the plain ones.
    const int battle = session.journal.battles;
    if (!AwaitTurn(session)) return;
    session.Look(isBoss ? NameOf(Battle().GetEnemyUnitLabel()) : Session::Game().enemyUnitBGName);
    if ((battle <= plainFights && !isBoss) || IsOutmatched()) {
        session.Tap("Modes/AllAttack");
        return session.Confirm("attack with everybody", Battle().allAtkFlag);
    }
    // Fleeing for its own sake waits until battle 13, and stops once the deed is no longer new.
    const bool triesToFlee = battle > manualEvery && session.IsNew("flee") && session.CanPress("Commands/Escape");
    if (session.wasDefeated || triesToFlee) return Flee(session);
    SetTactics(session, isBoss ? eAIType::Heal : eAIType::Normal);
    // Battles 12, 24, 36 and so on. Five orders bring up each case of CommandByHand once, unless
    // the battle ends sooner.
    if (battle % manualEvery == 0 && !isBoss)
        for (int order = 0; order < 5 && AwaitTurn(session); ++order) CommandByHand(session, order);
    // The orders by hand may have ended the battle, and then there is no Auto button left to tap.
    if (!AwaitTurn(session)) return;
    session.Tap("Modes/Auto");
    session.Confirm("fight automatically", Battle().autoAtkFlag);
}

void ReadResults(Session& session) {
    session.Pause(2);
    if (BattleManager::Find()) session.Look("Victory");
    // Taps until the manager is gone. Each tap gets up to 30 frames to take effect, and only the
    // first two pages are looked at.
    for (int taps = 0; BattleManager::Find(); ++taps) {
        session.TapAt({0, -320});
        for (int i = 0; i < 30 && BattleManager::Find(); ++i) session.Frames(1);
        if (taps < 2 && BattleManager::Find()) session.Look(fmt::format("Results{}", taps));
    }
}

void AnswerGameOver(Session& session, const char* button) {
    session.Tap(button);
    session.Tap("Dialog/Set2/Button1");
}

void Retry(Session& session) {
    // Read before the retry, to prove afterwards that the same enemies are back.
    const EnemyUnitLabel unit = Battle().GetEnemyUnitLabel();
    AnswerGameOver(session, "Retry");
    session.WaitUntil([] { return State() == BattleState::TURN; }, "the battle to begin again");
    session.Confirm("retry a lost battle", Battle().GetEnemyUnitLabel() == unit);
}

void Revive(Session& session) {
    // The price must be exactly one revival, and every member must return with full health.
    const int jewels = Session::Game().jewel;
    AnswerGameOver(session, "Revive");
    session.WaitUntil([] { return !HasEnded(); }, "the revival");
    const auto isUnhurt = [](const CharacterInfo& member) { return Plans::HpShare(member) == 1; };
    session.Confirm("revive with jewels", Session::Game().jewel == jewels - GlobalDefine::BATTLE_GAME_OVER_JEWEL &&
                                              std::ranges::all_of(Session::Game().playerInfo, isUnhurt));
}

void GiveUp(Session& session) {
    AnswerGameOver(session, "ToTitle");
    session.WaitFor("Title/Touch");
    session.Confirm("give up a lost battle", !BattleManager::Find());
}

// Returns true if the battle goes on. In the story, jewels are spent only on a fight that the last save could not get
// the party out of.
bool AnswerDefeat(Session& session) {
    // Twelve defeats in a chapter are tolerated; the thirteenth fails the run.
    if (++session.journal.chapter.defeats > mostDefeats) session.Fail("The party keeps losing");
    if (session.journal.options.logsDays) fmt::print("    lost to {}\n", NameOf(Battle().GetEnemyUnitLabel()));
    session.WaitFor("ToTitle");
    session.Settle();
    session.Look("GameOver");
    const bool isOutmatched = IsOutmatched();
    // Outside an outmatched fight, exchange returns the old flag and sets it: the first defeat
    // gives up and reloads, and another one while the flag stands may revive. An outmatched fight
    // leaves the flag alone.
    const bool revives = isOutmatched ? session.IsNew("revive with jewels") : std::exchange(session.wasDefeated, true);
    // An outmatched party tries each answer while it is new: first a retry, then a revival, and at
    // last it gives up.
    if (isOutmatched && session.IsNew("retry a lost battle")) {
        Retry(session);
    } else if (revives && session.CanPress("Revive")) {
        Revive(session);
    } else {
        GiveUp(session);
        // Thrown before ContinueGame, so the game stays on the title.
        if (isOutmatched) throw Beaten();
        ContinueGame(session);
        return false;
    }
    return true;
}

}  // namespace

void Fight(Session& session) {
    // The enemy unit is read right below, so the battle must be past INIT.
    session.WaitUntil([] { return State() != BattleState::MAX && State() != BattleState::INIT; }, "the battle to open");
    const EnemyUnitLabel unit = Battle().GetEnemyUnitLabel();
    const bool isInArena = Session::Game().arenaLeague != ArenaLeagueLabel::NONE;
    ++session.journal.battles;
    ++session.journal.chapter.battles;
    if (HasBoss(unit) && !isInArena && session.journal.IsFirstTime(std::string(NameOf(unit))))
        RecordParty(session.journal, unit);

    // A loss in the arena leaves this loop unanswered and skips the result pages; only the closing
    // of the battle is awaited.
    do {
        Command(session, HasBoss(unit));
        session.WaitUntil(HasEnded, "the end of the battle", 1800);
    } while (State() == BattleState::LOSE && !isInArena && AnswerDefeat(session));
    if (State() == BattleState::RESULT) ReadResults(session);
    session.WaitUntil([] { return !BattleManager::Find(); }, "the battle to close");
}
