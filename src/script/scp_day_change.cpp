/*
 * Moves the event flags on by one day. DayCount goes up by one, then the table of flag ranges is
 * walked and the counters that have started are raised, and last two flags are lowered to their
 * daily limits. All values are read and written through MFunc, so nothing is stored here.
 */
#include "script/scp_day_change.h"

#include <algorithm>

#include "rules/m_func.h"
#include "rules/numbers.h"

namespace {

using Flag = FlagLabel;

// A counter runs once a script has raised it above its threshold.
struct Counters {
    // Both ends belong to the range; a single counter has the same flag twice.
    Flag first, last;
    int threshold;
};
constexpr int lastCount = 11;

constexpr Counters counters[] = {
    {Flag::Flag_012, Flag::Flag_013, 0}, {Flag::Flag_015, Flag::Flag_027, 2},
    {Flag::Flag_058, Flag::Flag_058, 0}, {Flag::Flag_063, Flag::Flag_071, 0},
    {Flag::Flag_106, Flag::Flag_120, 0}, {Flag::Flag_122, Flag::Flag_156, 2},
    {Flag::Flag_157, Flag::Flag_161, 0}, {Flag::Flag_167, Flag::Flag_191, 2},
    {Flag::Flag_192, Flag::Flag_199, 0}, {Flag::Flag_200, Flag::Flag_212, 2},
    {Flag::Flag_217, Flag::Flag_222, 0}, {Flag::Flag_223, Flag::Flag_235, 2},
    {Flag::Flag_236, Flag::Flag_240, 0}, {Flag::Flag_243, Flag::Flag_251, 2},
    {Flag::Flag_252, Flag::Flag_256, 0}, {Flag::Flag_292, Flag::Flag_299, 0},
    {Flag::Flag_301, Flag::Flag_310, 2}, {Flag::BalthazarCount, Flag::BalthazarCount, 0},
};

// Lowers but does not raise: with a limit of 1, 5 becomes 1 and 0 stays 0.
void LowerTo(Flag flag, int most) { MFunc::SetFlagParam(flag, std::min(MFunc::GetFlagParam(flag), most)); }

}  // namespace

void ScpDayChange::Func() {
    // 1LL makes the sum 64 bits wide, so the largest int does not overflow before Saturate gets
    // it.
    MFunc::SetFlagParam(Flag::DayCount, Rules::Saturate(MFunc::GetFlagParam(Flag::DayCount) + 1LL));
    for (const Counters& range : counters)
        for (int no = range.first; no <= range.last; ++no) {
            const auto flag = static_cast<Flag>(no);
            const int count = MFunc::GetFlagParam(flag);
            // With threshold 2, a count of 2 rests, 3 becomes 4, 10 becomes 11, and 11 stays.
            if (count > range.threshold && count < lastCount) MFunc::SetFlagParam(flag, count + 1);
        }
    LowerTo(Flag::Flag_241, 1);
    LowerTo(Flag::Flag_242, 0);
}
