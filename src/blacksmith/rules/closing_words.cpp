#include "blacksmith/rules/closing_words.h"

#include <algorithm>
#include <array>
#include <vector>

#include "blacksmith/rules/shelves.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Equip.h"
#include "tables/Message5.h"

using namespace Rules;

namespace {

using enum Message5Label;
using Kind = EquipCategoryLabel;

// The day change clears it.
constexpr FlagLabel forgedToday = FlagLabel::Flag_242;

// Steps of the main story (Flag_002).
constexpr int lastEvening = 36, greatFire = 40, lastBell = 63;

enum Face { plain, glad, worried };

// Lines for one kind of day, at least seven, of which each day takes the next one.
struct Series {
    Message5Label first;
    int count = 7;
    Face face = plain;
};
constexpr Series forged{MES_310_0010}, weapons{MES_311_0010}, armour{MES_312_0010}, household{MES_313_0010},
    bands{MES_314_0010}, nothingSold{MES_315_0010}, soldOut{MES_316_0010, 7, glad},
    memberFell{MES_317_0010, 7, worried}, beforeTheFire{MES_318_0010, 7, worried};
constexpr Series apprentice{MES_320_0010, 14}, apprenticeIdle{MES_321_0010}, apprenticeCares{MES_322_0010, 7, worried};

int StoryStep() { return MFunc::GetFlagParam(FlagLabel::Flag_002); }

bool HasFallen(const CharacterInfo& member) { return member.saveParam.mainJob && member.saveParam.hpNow < 1; }
bool IsSold(const RegisterInfo& shelf) { return shelf.orderNum > 0; }
bool IsSoldOut(const RegisterInfo& shelf) { return shelf.orderNum >= shelf.registNum; }

const Series& OfKind(EquipLabel piece) {
    const Kind category = Row(piece).EquipCategory;
    if (category == Kind::EQUIP_CATEGORY_ACCESSORY) return bands;
    if (category >= Kind::EQUIP_CATEGORY_COOK) return household;
    return category >= Kind::EQUIP_CATEGORY_SHIELD ? armour : weapons;
}

const Series& OfWork() {
    const auto shelves = Shelves::Usable();
    std::vector<const Series*> fitting;
    if (MFunc::GetFlagParam(forgedToday) > EquipLabel::EQUIP_NOWEAPON) fitting.push_back(&forged);
    fitting.push_back(&OfKind(std::ranges::max_element(shelves, {}, &RegisterInfo::orderNum)->equipInfo.label));
    if (std::ranges::all_of(shelves, IsSoldOut)) fitting.push_back(&soldOut);
    return *fitting[static_cast<std::size_t>(MFunc::GetFlagParam(FlagLabel::DayCount)) % fitting.size()];
}

const Series& OfDay(bool isMaster) {
    if (StoryStep() >= lastEvening && isMaster) return beforeTheFire;
    if (std::ranges::any_of(Game().playerInfo, HasFallen)) return isMaster ? memberFell : apprenticeCares;
    if (std::ranges::none_of(Shelves::Usable(), IsSold)) return isMaster ? nothingSold : apprenticeIdle;
    return isMaster ? OfWork() : apprentice;
}

std::string WithPiece(std::string text, const std::string& piece) {
    constexpr std::string_view mark = "#ITEM#";
    if (const auto at = text.find(mark); at != text.npos) text.replace(at, mark.size(), piece);
    return text;
}

}  // namespace

std::optional<ClosingWords::Line> ClosingWords::OfToday() {
    const bool isMaster = StoryStep() < greatFire;
    if (!isMaster && !RingsBell()) return std::nullopt;

    const Series& series = OfDay(isMaster);
    const int turn = MFunc::GetFlagParam(FlagLabel::DayCount) % series.count;
    const auto& message = Row(static_cast<Message5Label>(series.first + turn));
    const auto& piece = Row(static_cast<EquipLabel>(MFunc::GetFlagParam(forgedToday))).EquipName;
    return Line{isMaster ? BustupLabel::Bup06_Horik : BustupLabel::Bup03_Pite,
                series.face,
                message.NameText,
                {WithPiece(message.MessageText.ja, piece.ja), WithPiece(message.MessageText.en, piece.en)}};
}

bool ClosingWords::RingsBell() { return StoryStep() < lastEvening || StoryStep() >= lastBell; }

void ClosingWords::RememberForged(EquipLabel piece) {
    const auto best = static_cast<EquipLabel>(MFunc::GetFlagParam(forgedToday));
    if (Row(piece).Price[0] >= Row(best).Price[0]) MFunc::SetFlagParam(forgedToday, piece);
}
