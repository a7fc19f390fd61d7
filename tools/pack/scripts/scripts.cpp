#include "scripts/scripts.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/json.h"
#include "engine/base/text_values.h"
#include "scripts/checks.h"
#include "scripts/compiler.h"
#include "scripts/groups.h"

int Script::Find(std::string_view labelName) const {
    const auto found =
        std::find_if(label.rbegin(), label.rend(), [&](const auto& each) { return each.name == labelName; });
    return found == label.rend() ? -1 : found->linePos;
}

ScpData Script::Stored() const {
    ScpData stored;
    stored.label = label;
    stored.sys = sys;
    for (const auto& step : steps) stored.line.push_back({.list = step.words});
    int end = static_cast<int>(steps.size());
    for (auto first = groups.rbegin(); first != groups.rend(); end = *first++)
        for (int i = *first; i < end; ++i) stored.line[static_cast<std::size_t>(i)].stackNum = end - i;
    return stored;
}

std::optional<Script> CompileScript(Pack& pack, Tables& tables, Messages& messages, std::string name,
                                    std::string_view text, const MapMarks& marks) {
    Script script{name, "scripts/" + name + ".txt", {}, {}, {}, {}};
    ScriptCompiler compiler(tables, messages, script);
    std::string_view file;
    int line = 0;
    bool isGood = true;
    const auto attempt = [&](auto work) {
        try {
            work();
        } catch (const ScriptProblem& problem) {
            pack.Error(file, line, problem.what());
            isGood = false;
        }
    };
    const auto compile = [&](std::string_view sourceFile, std::string_view source) {
        file = sourceFile;
        for (line = 0; !source.empty();) {
            ++line;
            const auto end = std::min(source.find('\n'), source.size());
            attempt([&] { compiler.Compile(ExpandMarks(ReadWords(source.substr(0, end)), marks), line); });
            source.remove_prefix(std::min(end + 1, source.size()));
        }
    };
    constexpr std::string_view sharedCast = "scripts/people.cast";
    if (std::filesystem::exists(pack.content / sharedCast)) compile(sharedCast, ReadWhole(pack.content / sharedCast));
    compile(script.file, text);
    attempt([&] { compiler.Finish(); });
    if (!isGood) return std::nullopt;
    FormGroups(pack, script);
    CheckScript(pack, tables, script);
    return script;
}

std::vector<Script> CompileScripts(Pack& pack, Tables& tables, const MapMarks& marks) {
    const auto folder = pack.content / "scripts";
    if (!std::filesystem::exists(folder)) return {};
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == ".txt") files.push_back(file);
    std::ranges::sort(files);

    Messages messages(tables);
    std::vector<Script> scripts;
    for (const auto& file : files) {
        ScpLabel label{};
        if (!FromText(file.stem().string(), label) || label == ScpLabel::NONE) {
            pack.Error(pack.Place(file), 1, "the table Scp has no row of that name");
            continue;
        }
        const auto script = CompileScript(pack, tables, messages, file.stem(), ReadWhole(file), marks);
        if (!script) continue;
        tables.Scp.Use(label).FilePath = script->name;
        pack.Add("scp", script->name + ".json", Json::Write(script->Stored()));
        pack.Provide("scp/" + script->name);
        scripts.push_back(*script);
    }
    return scripts;
}
