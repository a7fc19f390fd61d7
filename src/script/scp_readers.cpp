// What commands read: numbers, names, messages.

#include "data/excel.h"
#include "engine/base/text/log.h"
#include "engine/base/text/text_values.h"
#include "rules/m_func.h"
#include "script/language/name_marks.h"
#include "script/scp_controller.h"
#include "state/game_state.h"
#include "tables/Bustup.h"
#include "tables/Flag.h"
#include "tables/Message1.h"
#include "tables/Message2.h"
#include "tables/Message3.h"
#include "tables/Message4.h"
#include "tables/Message5.h"

namespace {

template <class Number>
Number Read(const ScpLineData& line, int place) {
    const auto index = static_cast<std::size_t>(place);
    const std::string_view token = index < line.list.size() ? std::string_view(line.list[index]) : std::string_view();
    if (const FlagLabel flag = ScpController::I()->ChackFlagList(token); flag != FlagLabel::NONE)
        return static_cast<Number>(MFunc::GetFlagParam(flag));
    Number value = 0;
    if (!FromText(token, value)) Log::Error("変換出来ない数値です :: {}", token);
    return value;
}

// A name that holds a mark stays as it is.
std::string WithNames(std::string_view text) {
    std::string filled;
    for (auto at = text.find('#'); at != text.npos; at = text.find('#')) {
        filled += text.substr(0, at);
        text.remove_prefix(at);
        const auto mark = FindNameMark(text);
        const bool isMark = mark != nameMarks.end();
        const auto member = static_cast<std::size_t>(mark - nameMarks.begin());
        filled += isMark ? GameState::I()->playerInfo[member].saveParam.sName : "#";
        text.remove_prefix(isMark ? mark->size() : 1);
    }
    return filled += text;
}

}  // namespace

int ScpController::GetParam(const ScpLineData& pLine, int listPos) const { return Read<int>(pLine, listPos); }
float ScpController::GetParamFloat(const ScpLineData& pLine, int listPos) const { return Read<float>(pLine, listPos); }

FlagLabel ScpController::ChackFlagList(std::string_view data) const {
    const db::Flag* row = Excel::I()->GetDataFlag(data, false);
    return row ? row->FlagLabel : FlagLabel::NONE;
}

BustupLabel ScpController::GetBustupLabel(std::string_view data) const {
    const db::Bustup* row = Excel::I()->GetDataBustup(data, false);
    return row ? row->BustupLabel : BustupLabel::NONE;
}

void ScpController::SetMessageLabelToString(std::string_view label_string) {
    for (auto* text : {&MessageText_jp, &MessageText_en, &NameText_jp, &NameText_en}) text->clear();
    const auto take = [this](const auto* row) {
        if (!row) return false;
        MessageText_jp = WithNames(row->MessageText.ja);
        MessageText_en = WithNames(row->MessageText.en);
        NameText_jp = WithNames(row->NameText.ja);
        NameText_en = WithNames(row->NameText.en);
        return true;
    };
    const auto& tables = *Excel::I();
    if (!take(tables.GetDataMessage1(label_string, false)) && !take(tables.GetDataMessage2(label_string, false)) &&
        !take(tables.GetDataMessage3(label_string, false)) && !take(tables.GetDataMessage4(label_string, false)) &&
        !take(tables.GetDataMessage5(label_string, false)))
        Log::Error("None Message Label = {}", label_string);
}
