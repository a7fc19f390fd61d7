#include "scripts/checks.h"

#include <algorithm>

#include "engine/base/text/text_values.h"
#include "scripts/flow.h"

namespace {

using Kind = ScriptStep::Kind;

class Check {
public:
    Check(Pack& pack, const Tables& tables, const Script& script) : m_Pack(pack), m_Tables(tables), m_Script(script) {}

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
        CheckStartCondition();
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
        RefuseWithout("QUEST_CLEAR", eScpFunc::qst, "GET", "QUEST_CLEAR comes here without \"qst GET\"",
                      [](const ScriptStep& step) { return step.Is(ScpCommand::Ends); });
        RefuseWithout("QUEST_CANCEL", eScpFunc::sel, "SET", "ask before the quest is given up",
                      [](const ScriptStep& step) { return step.Is(eScpFunc::qst, "DEL"); });
        RefuseWithout("QUEST_CLEAR", eScpFunc::scp, "END",
                      "name this reward in the quest's row: the guild warns whoever cannot carry what is paid there",
                      [this](const ScriptStep& step) { return GivesStack(step); });
    }

    // On the way from that entry to a step that fits, this command must come first.
    void RefuseWithout(std::string_view entryName, eScpFunc family, std::string_view name, std::string_view problem,
                       const std::function<bool(const ScriptStep&)>& fits) {
        const auto entry = std::ranges::find(m_Script.sys, entryName, &ScpLabelData::name);
        if (entry == m_Script.sys.end()) return;
        const int place = FindWithout(m_Script, entry->linePos, family, name, fits);
        if (place >= 0) Fail(m_Script.steps[static_cast<std::size_t>(place)], problem);
    }

    // Goods that the party may own up to a limit. What it owns once, such as a letter or a tool, has no price.
    bool GivesStack(const ScriptStep& step) const {
        ItemLabel item{};
        if (!step.Is(eScpFunc::itm, "ADD")) return false;
        if (step.arguments[0] != "ITEM" || !FromText(step.arguments[1], item)) return step.arguments[0] == "PARTS";
        return m_Tables.Item[item].SellPrice > 0;
    }

    // The hub starts its own events again, any other place is left for good.
    bool ReturnsToHubFrom(EventListLabel place) const {
        const auto isReturn = [](const ScriptStep& step) {
            return step.Is(ScpCommand::ChangesScene) && std::ranges::count(step.words, "TOWN_TOP") > 0;
        };
        return place != EventListLabel::EVENT_SYSTEM_01 && std::ranges::any_of(m_Script.steps, isReturn);
    }

    // What starts by itself would start for ever. After a battle the next script changes the flag.
    void CheckStartCondition() {
        m_Tables.EventList.ForEachUsed([&](const db::EventList& event, int label) {
            const bool isArrival = NameOf(event.StackIDLabel).starts_with("EVENT_SYSTEM_") ||
                                   std::ranges::any_of(m_Tables.MapPointLink.rows, [&](const db::MapPointLink& link) {
                                       return link.EventListLabel == label;
                                   });
            if (!isArrival || NameOf(event.SCPFile) != m_Script.name || ReturnsToHubFrom(event.StackIDLabel)) return;
            for (const FlagLabel flag : event.FlagLabel)
                for (const auto& step : m_Script.steps)
                    if (flag && (step.writes == NameOf(flag) || step.Is(eScpFunc::map, "BATTLE"))) return;
            Fail(m_Script.steps.back(), fmt::format("{} starts this at every arrival: it must change a flag of its "
                                                    "condition",
                                                    event.EventListLabel_string));
        });
    }

    Pack& m_Pack;
    const Tables& m_Tables;
    const Script& m_Script;
};

}  // namespace

void CheckScript(Pack& pack, const Tables& tables, const Script& script) {
    Check(pack, tables, script).Run();
    CheckFlow(pack, script);
}
