#include "scripts/checks.h"

#include <algorithm>
#include <set>

#include "engine/base/text/text_values.h"
#include "rules/conditions.h"
#include "scripts/flow.h"
#include "tables/EventListLabel.h"
#include "tables/SceneFileLabel.h"

namespace {

using Kind = ScriptStep::Kind;

bool IsInTown(const db::EventList& event) { return NameOf(event.StackIDLabel).starts_with("EVENT_SYSTEM_"); }

bool StartsOnArrival(const Tables& tables, const db::EventList& event) {
    const auto leadsHere = [&](const db::MapPointLink& link) { return link.EventListLabel == event.EventListLabel; };
    return IsInTown(event) || std::ranges::any_of(tables.MapPointLink.rows, leadsHere);
}

// Whether the event's condition no longer holds after that step, even if all the rest of it does. A condition without a
// flag asks for goods, which a script may take away.
bool EndsCondition(const db::EventList& event, const ScriptStep& step) {
    const auto number = step.WrittenNumber();
    std::array<bool, 4> holds{};
    for (std::size_t i = 0; i < holds.size(); ++i) {
        const auto flag = event.FlagLabel[i];
        const auto operation = event.ComparisonOperationLabel[i];
        const bool changes = flag ? step.writes == NameOf(flag) : operation && step.Is(eScpFunc::itm, "SUB");
        holds[i] = !changes || (number && Rules::Holds(*number, operation, event.FlagVal[i]));
    }
    return !Rules::Join(holds, event.LogicalOperation);
}

class Check {
public:
    Check(Pack& pack, const Tables& tables, std::span<const Script> scripts, const Script& script)
        : m_Pack(pack), m_Tables(tables), m_Scripts(scripts), m_Script(script) {}

    void Run() {
        for (std::size_t i = 0; i < m_Script.steps.size(); ++i) {
            const auto& step = m_Script.steps[i];
            CheckTarget(step);
            CheckAmount(step);
            CheckScene(step);
            CheckWalkers(step);
            if (step.inSkip) CheckSkipped(step, i);
        }
        CheckQuest();
        CheckQuestFlag();
        CheckArrival();
    }

private:
    void Fail(const ScriptStep& step, std::string_view problem) { m_Pack.Error(m_Script.file, step.line, problem); }

    void CheckTarget(const ScriptStep& step) {
        if (step.kind == Kind::Go && m_Script.Find(step.target) < 0)
            Fail(step, fmt::format("there is no label {}", step.target));
    }

    void CheckAmount(const ScriptStep& step) {
        int amount = 0;
        if ((step.Is(eScpFunc::itm, "ADD") || step.Is(eScpFunc::itm, "SUB")) &&
            FromText(step.arguments.back(), amount) && amount < 1)
            Fail(step, "the amount must be 1 or more");
    }

    void CheckScene(const ScriptStep& step) {
        const bool isMap = step.Is(eScpFunc::map, "SET");
        SceneFileLabel scene{};
        if (!(isMap || step.Is(eScpFunc::twn, "LOAD")) || !FromText(step.arguments[0], scene)) return;
        if (isMap ? scene < SceneFileLabel::GRASSLAND_A01
                  : scene < SceneFileLabel::TOWN_TOP || scene >= SceneFileLabel::GRASSLAND_A01)
            Fail(step, fmt::format("{} is no {}", step.arguments[0], isMap ? "map" : "place of the town"));
    }

    // Whom the command means: the hero, an NPC of a map or one that the script has loaded.
    void CheckWalkers(const ScriptStep& step) {
        if (step.kind != Kind::Command || step.Is(eScpFunc::chara, "LOAD")) return;
        const bool names = step.command->family == eScpFunc::chara || step.Is(eScpFunc::wit, "MOV_CHARA") ||
                           step.Is(eScpFunc::dsp, "SET_TARGET") || step.Is(eScpFunc::dsp, "MOVE_TARGET") ||
                           step.Is(eScpFunc::map, "NPC_VIEW");
        const std::size_t count = !names ? 0 : step.Is(eScpFunc::chara, "DIRECT_CHARA") ? 2 : 1;
        for (const std::string& name : std::span(step.arguments).first(count)) {
            const auto loads = [&](const ScriptStep& other) {
                return other.Is(eScpFunc::chara, "LOAD") && other.arguments[2] == name;
            };
            if (name != "Player" && !EnumFromName<NpcLabel>(name) && std::ranges::none_of(m_Script.steps, loads))
                Fail(step, fmt::format("there is nobody called {}", name));
        }
    }

    // Whoever skips never runs what is before endskip.
    void CheckSkipped(const ScriptStep& step, std::size_t place) {
        if (!step.writes.empty() && !step.writes.starts_with("Temp"))
            Fail(step, fmt::format("a skip would leave out the change of {}", step.writes));
        if (step.writes.starts_with("Temp") && IsReadBehindSkip(step.writes, place))
            Fail(step, fmt::format("{} is read behind endskip, but a skip leaves it as it was", step.writes));
        if (step.kind != Kind::Command) return;
        const auto family = step.command->family;
        const bool creates = step.Is(eScpFunc::scp, "PLAYER_CREATE") || step.Is(eScpFunc::scp, "CHARA_CREATE");
        if (family == eScpFunc::itm || family == eScpFunc::qst || creates)
            Fail(step, "a skip would leave this out");
        else if (step.Is(ScpCommand::ChangesScene) && !IsSceneLoadedAgain(step, place))
            Fail(step, "a skip would leave out this change of the scene: load it again behind endskip");
    }

    bool IsReadBehindSkip(const std::string& flag, std::size_t place) const {
        for (; ++place < m_Script.steps.size();) {
            const auto& step = m_Script.steps[place];
            if (step.inSkip) continue;
            if (std::ranges::find(step.reads, flag) != step.reads.end()) return true;
            if (step.writes == flag && !step.isConditional) return false;
        }
        return false;
    }

    // Or another change follows before the end of the skip.
    bool IsSceneLoadedAgain(const ScriptStep& scene, std::size_t place) const {
        for (; ++place < m_Script.steps.size();) {
            const auto& step = m_Script.steps[place];
            if (step.Is(ScpCommand::ChangesScene)) return step.inSkip || step.words == scene.words;
        }
        return false;
    }

    void CheckQuest() {
        bool isOfQuest = false;
        m_Tables.EventList.ForEachUsed([&](const db::EventList& event, int) {
            isOfQuest |= event.EventType > 0 && NameOf(event.SCPFile) == m_Script.name;
        });
        for (const std::string_view entry : {"QUEST_INIT", "QUEST_CANCEL", "QUEST_CLEAR"})
            if (isOfQuest && std::ranges::find(m_Script.sys, entry, &ScpLabelData::name) == m_Script.sys.end())
                Fail(m_Script.steps.front(), fmt::format("a quest needs the entry {}", entry));
        // The guild has taken the goods by then.
        RefuseWithout("QUEST_CLEAR", eScpFunc::qst, "GET", "QUEST_CLEAR comes here without \"qst GET\"", IsEnd);
        RefuseWithout("QUEST_CANCEL", eScpFunc::sel, "SET", "ask before the quest is given up",
                      [](const ScriptStep& step) { return step.Is(eScpFunc::qst, "DEL"); });
        RefuseWithout("QUEST_CLEAR", eScpFunc::scp, "END",
                      "name this reward in the quest's row: the guild warns whoever cannot carry what is paid there",
                      [this](const ScriptStep& step) { return GivesStack(step); });
    }

    // On the way from that entry to a step that fits, this command must come first.
    void RefuseWithout(std::string_view entryName, eScpFunc family, std::string_view name, std::string_view problem,
                       const StepTest& fits) {
        const auto entry = std::ranges::find(m_Script.sys, entryName, &ScpLabelData::name);
        if (entry == m_Script.sys.end()) return;
        const auto isNeeded = [&](const ScriptStep& step) { return step.Is(family, name); };
        const int place = FindWithout(m_Script, entry->linePos, isNeeded, fits);
        if (place >= 0) Fail(m_Script.steps[static_cast<std::size_t>(place)], problem);
    }

    // Goods that the party may own up to a limit. What it owns once, such as a letter or a tool, has no price.
    bool GivesStack(const ScriptStep& step) const {
        ItemLabel item{};
        if (!step.Is(eScpFunc::itm, "ADD")) return false;
        if (step.arguments[0] != "ITEM" || !FromText(step.arguments[1], item)) return step.arguments[0] == "PARTS";
        return m_Tables.Item[item].SellPrice > 0;
    }

    // The flag that is set right after "qst SET" keeps an accepted quest from being offered again, if the script or a
    // note reads it. The quests of the board need none, and may set others.
    void CheckQuestFlag() {
        const auto& steps = m_Script.steps;
        const auto accepts = [](const ScriptStep& step) { return step.Is(eScpFunc::qst, "SET"); };
        const auto accepted = std::ranges::find_if(steps, accepts);
        if (steps.end() - accepted < 2 || !accepted[1].WrittenNumber() || accepted[1].writes.starts_with("Temp"))
            return;
        const std::string& flag = accepted[1].writes;
        const auto reads = [&](const ScriptStep& step) { return std::ranges::count(step.reads, flag) > 0; };
        const auto names = [&](const db::EventNote& note) { return NameOf(note.FlagLabel) == flag; };
        if (std::ranges::none_of(steps, reads) && std::ranges::none_of(m_Tables.EventNote.rows, names)) return;

        std::set<std::string_view> changing;  // the entries under which the flag is written
        std::string_view entry;
        for (const ScriptStep& step : steps) {
            if (step.kind == Kind::Marker && step.target.starts_with("QUEST_")) entry = step.target;
            if (step.writes == flag) changing.insert(entry);
        }
        for (const std::string_view each : {"QUEST_CANCEL", "QUEST_CLEAR"})
            if (!changing.contains(each))
                return Fail(accepted[1],
                            fmt::format("{} tells that the quest is accepted, but {} does not change it", flag, each));
        for (const Script& other : m_Scripts) {
            const auto step = std::ranges::find(other.steps, flag, &ScriptStep::writes);
            if (step != other.steps.end() && other.name != m_Script.name)
                m_Pack.Error(other.file, step->line,
                             fmt::format("{} tells that the quest of {} is accepted: use another flag here", flag,
                                         m_Script.name));
        }
    }

    // What starts by itself must not start again for ever.
    void CheckArrival() {
        m_Tables.EventList.ForEachUsed([&](const db::EventList& event, int) {
            if (NameOf(event.SCPFile) != m_Script.name || !StartsOnArrival(m_Tables, event)) return;
            // The hub starts its own events again, any other place is left for good.
            const bool canLeave = event.StackIDLabel != EventListLabel::EVENT_SYSTEM_01;
            const auto isOver = [&](const ScriptStep& step) {
                return EndsCondition(event, step) ||
                       step.Is(eScpFunc::map, "BATTLE") ||  // the next script changes the flag
                       (canLeave && step.Is(eScpFunc::twn, "LOAD") && step.arguments[0] == "TOWN_TOP");
            };
            const int end = FindWithout(m_Script, 0, isOver, IsEnd);
            if (end < 0) return;
            const int line = m_Script.steps[static_cast<std::size_t>(end)].line;
            const std::string advice =
                "start again after this: a flag of its condition must change so that the condition fails";
            if (std::ranges::none_of(m_Script.steps, isOver))
                m_Pack.Error(m_Script.file, line, fmt::format("{} will {}", event.LabelName(), advice));
            else  // the flags may exclude this way
                m_Pack.Warning(m_Script.file, line, fmt::format("{} may {}", event.LabelName(), advice));
        });
    }

    Pack& m_Pack;
    const Tables& m_Tables;
    std::span<const Script> m_Scripts;
    const Script& m_Script;
};

// Arrivals and what follows a battle begin behind the fade of the change before, in town without music.
Beginning BeginningOf(const Tables& tables, const Script& script, std::span<const Script> scripts) {
    Beginning beginning;
    tables.EventList.ForEachUsed([&](const db::EventList& event, int) {
        if (NameOf(event.SCPFile) != script.name) return;
        const auto fights = [&](const ScriptStep& step) {
            return step.Is(eScpFunc::map, "BATTLE") && step.arguments[1] == event.LabelName();
        };
        beginning.isDark |= StartsOnArrival(tables, event) || std::ranges::any_of(scripts, [&](const Script& other) {
                                return std::ranges::any_of(other.steps, fights);
                            });
        beginning.isSilent |= IsInTown(event);
    });
    return beginning;
}

}  // namespace

void CheckScripts(Pack& pack, const Tables& tables, std::span<const Script> scripts) {
    for (const Script& script : scripts) {
        Check(pack, tables, scripts, script).Run();
        CheckFlow(pack, script, BeginningOf(tables, script, scripts));
    }
}
