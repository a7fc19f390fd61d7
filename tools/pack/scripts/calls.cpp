// The parts of a statement: calls with their arguments, arithmetic, conditions.

#include <algorithm>
#include <fmt/core.h>

#include "engine/base/text/text_values.h"
#include "scripts/compiler.h"

namespace {

const std::string unread(NameOf(eScpSystem::CHK_TBL_FUNC1));

struct Sign {
    std::string_view source;
    eScpSystem stored;
};
constexpr Sign comparisons[] = {{"==", eScpSystem::CHK_TBL_OK},    {"!=", eScpSystem::CHK_TBL_NG},
                                {">=", eScpSystem::CHK_TBL_LOBIG}, {"<=", eScpSystem::CHK_TBL_ROBIG},
                                {">", eScpSystem::CHK_TBL_LBIG},   {"<", eScpSystem::CHK_TBL_RBIG}};
constexpr Sign operators[] = {{"+", eScpSystem::CHK_TBL_ADD},
                              {"-", eScpSystem::CHK_TBL_SUB},
                              {"*", eScpSystem::CHK_TBL_MUL},
                              {"/", eScpSystem::CHK_TBL_DIV}};

std::string StoredSign(std::span<const Sign> signs, const std::string& word) {
    const auto sign = std::ranges::find(signs, word, &Sign::source);
    if (sign == signs.end()) throw ScriptProblem(fmt::format("\"{}\" is no operator here", word));
    return std::string(NameOf(sign->stored));
}

}  // namespace

void ScriptCompiler::Call(eScpFunc family, WordReader& words, ScriptStep& step) {
    step.words.insert(step.words.end(), {std::string(NameOf(family)), unread});
    if (HasScpSides(family) && (words.Sees("LEFT") || words.Sees("RIGHT"))) {
        step.isLeft = words.Sees("LEFT");
        step.words.push_back(words.Word(""));
    }
    const std::string name = words.Word("the command");
    step.words.push_back(name);
    step.command = &ChooseCommand(family, name, words);
    for (const auto& argument : step.command->arguments) {
        if (argument.kind == ScpArgument::Kind::None) break;
        do step.arguments.push_back(Argument(argument, words, step));
        while (argument.kind == ScpArgument::Kind::Messages && !words.AtEnd() && !words.Sees(";"));
    }
    step.words.insert(step.words.end(), step.arguments.begin(), step.arguments.end());
}

// Of commands with one name the one whose fixed word comes next.
const ScpCommand& ScriptCompiler::ChooseCommand(eScpFunc family, const std::string& name,
                                                const WordReader& words) const {
    for (const auto& command : AllScpCommands())
        if (command.family == family && command.name == name &&
            (command.arguments[0].kind != ScpArgument::Kind::Word || words.Sees(command.arguments[0].detail)))
            return command;
    throw ScriptProblem(FindScpCommand(family, name) ? fmt::format("\"{} {}\" of what?", NameOf(family), name)
                                                     : fmt::format("there is no \"{} {}\"", NameOf(family), name));
}

std::string ScriptCompiler::Argument(const ScpArgument& argument, WordReader& words, ScriptStep& step) {
    using enum ScpArgument::Kind;
    if (argument.kind == Any) return words.AtEnd() || words.Sees(";") ? "0" : words.Word("");
    if (argument.kind == Number || argument.kind == Decimal) return this->Number(argument, words, step);
    std::string word = words.Word(argument.kind == Row ? fmt::format("a row of {}", argument.detail) : "a name");
    if (argument.kind == Row) return this->Row(argument.detail, word);
    if ((argument.kind == Message || argument.kind == Messages) && !m_Messages.Has(word))
        throw ScriptProblem(fmt::format("there is no line {}", word));
    const auto choices = SplitWords(argument.detail);
    if (!choices.empty() && std::ranges::find(choices, word) == choices.end())
        throw ScriptProblem(fmt::format("\"{}\" must be one of {}", word, argument.detail));
    return word;
}

std::string ScriptCompiler::Number(const ScpArgument& argument, WordReader& words, ScriptStep& step) const {
    std::string word = words.Word("a number");
    int whole = 0;
    float decimal = 0;
    if (EnumFromName<FlagLabel>(word))
        step.reads.push_back(word);
    else if (argument.kind == ScpArgument::Kind::Decimal ? !FromText(word, decimal) : !FromText(word, whole))
        throw ScriptProblem(fmt::format("\"{}\" is neither a number nor a flag", word));
    return word;
}

std::string ScriptCompiler::Row(std::string_view table, std::string word) const {
    if (const auto cast = m_Cast.find(word); cast != m_Cast.end() && table == "Bustup") return cast->second.portrait;
    const auto sheets = m_Tables.All();
    AnySheet& sheet = **std::ranges::find(sheets, table, [](const AnySheet* each) { return each->name; });
    for (int label = 1; label < sheet.Count(); ++label)
        if (sheet.Cell(label, 1).As<std::string>() == word) {
            if (!sheet.IsUsed(label) && !sheet.IsEmpty()) throw ScriptProblem(fmt::format("{} is unused", word));
            return word;
        }
    throw ScriptProblem(fmt::format("{} has no row \"{}\"", table, word));
}

void ScriptCompiler::Calculate(const std::string& flag, WordReader& words) {
    if (!EnumFromName<FlagLabel>(flag)) throw ScriptProblem(fmt::format("there is no flag \"{}\"", flag));
    auto& step = Add(ScriptStep::Kind::Flags, {flag});
    step.writes = flag;
    words.Expect("=");
    std::string operation(NameOf(eScpSystem::CHK_TBL_SET));
    for (;;) {
        step.words.push_back(operation);
        const bool isCall = std::ranges::any_of(EnumNames(eScpFunc{}), [&](auto name) { return words.Sees(name); });
        if (isCall) {
            Call(*EnumFromName<eScpFunc>(words.Word("")), words, step);
            if (!step.command->Is(ScpCommand::HasValue))
                throw ScriptProblem(
                    fmt::format("\"{} {}\" has no value", NameOf(step.command->family), step.command->name));
        } else {
            step.words.push_back(Number({ScpArgument::Kind::Number, ""}, words, step));
            int operand = 1;
            if (operation == NameOf(eScpSystem::CHK_TBL_DIV) && FromText(step.words.back(), operand) && operand == 0)
                throw ScriptProblem("division by 0");
        }
        if (words.AtEnd() || words.Sees(";")) return;
        operation = StoredSign(operators, words.Word("an operator"));
    }
}

void ScriptCompiler::Condition(WordReader& words, ScriptStep& step) {
    step.words = {std::string(NameOf(eScpSystem::CHK_TBL_IF)), unread};
    // The game joins conditions from the right: a and (b or c). Whoever mixes both words has to write it like that.
    int open = 0;
    for (std::string joint;;) {
        Comparison(words, step);
        if (!words.Sees("and") && !words.Sees("or")) break;
        const std::string next = words.Word("");
        const bool opens = words.Take("(");
        if (!joint.empty() && next != joint)
            throw ScriptProblem("\"and\" beside \"or\" needs brackets that end with the condition: a and (b or c)");
        step.words.emplace_back(NameOf(next == "and" ? eScpSystem::CHK_TBL_AND : eScpSystem::CHK_TBL_OR));
        joint = opens ? "" : next;
        open += opens;
    }
    while (open-- > 0) words.Expect(")");
    step.words.emplace_back(NameOf(eScpSystem::CHK_TBL_FUNC2));
}

void ScriptCompiler::Comparison(WordReader& words, ScriptStep& step) {
    constexpr ScpArgument number{ScpArgument::Kind::Number, ""};
    step.words.push_back(Number(number, words, step));
    step.words.push_back(StoredSign(comparisons, words.Word("a comparison")));
    step.words.push_back(Number(number, words, step));
}
