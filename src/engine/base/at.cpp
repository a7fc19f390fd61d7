#include "engine/base/at.h"

#include <set>
#include <utility>

#include "engine/base/text/log.h"

void ReportBadIndex(long long index, std::size_t count, const std::source_location& place) {
    static std::set<std::pair<const char*, unsigned>> told;
    if (!told.emplace(place.file_name(), place.line()).second) return;
    Log::Error("{}:{}: there is no entry {} among {}", place.file_name(), place.line(), index, count);
}
