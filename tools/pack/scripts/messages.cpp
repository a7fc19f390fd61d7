#include "scripts/messages.h"

#include <array>
#include <fmt/core.h>

#include "script/language/name_marks.h"
#include "scripts/script.h"

namespace {

constexpr std::size_t textColumn = 2, speakerColumn = 3;

}  // namespace

Messages::Messages(Tables& tables) {
    const std::array<AnySheet*, 5> sheets{&tables.Message1, &tables.Message2, &tables.Message3, &tables.Message4,
                                          &tables.Message5};
    for (AnySheet* sheet : sheets)
        for (int label = 1; label < sheet->Count(); ++label)
            m_Places.try_emplace(sheet->Cell(label, 1).As<std::string>(), Place{sheet, label});
}

bool Messages::Has(std::string_view label) const {
    const auto place = m_Places.find(label);
    return place != m_Places.end() && place->second.sheet->IsUsed(place->second.label);
}

std::string Messages::Add(std::string_view event, const qLanguageText& text, const qLanguageText& speaker) {
    auto label = fmt::format("MES_{}_{:04}", event, ++m_Counts[std::string(event)] * 10);
    const auto place = m_Places.find(label);
    if (place == m_Places.end())
        throw ScriptProblem(fmt::format(
            "the message tables have no line left for this event: append the label {} to schema/Message5.txt", label));
    auto& [sheet, row] = place->second;
    sheet->MarkUsed(row, 0);
    sheet->Cell(row, textColumn).As<qLanguageText>() = text;
    sheet->Cell(row, speakerColumn).As<qLanguageText>() = speaker;
    return label;
}

std::string_view FindUnknownMark(std::string_view text) {
    for (auto at = text.find('#'); at != text.npos; at = text.find('#')) {
        text.remove_prefix(at);
        const auto mark = FindNameMark(text);
        if (mark == nameMarks.end()) return text;
        text.remove_prefix(mark->size());
    }
    return {};
}
