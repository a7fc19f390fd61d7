#include "engine/base/text/log.h"

#include <cstdio>
#include <utility>

namespace Log {
namespace {

Listener& CurrentListener() {
    static Listener listener;
    return listener;
}

constexpr std::string_view Prefix(Level level) {
    switch (level) {
        case Level::Warning:
            return "warning: ";
        case Level::Error:
            return "error: ";
        default:
            return "";
    }
}

}  // namespace

void Write(Level level, std::string_view text) {
    if (const auto& listener = CurrentListener()) return listener(level, text);
    const std::string line = fmt::format("{}{}\n", Prefix(level), text);
    std::fwrite(line.data(), 1, line.size(), stderr);  // fmt::print would throw once the terminal or its disk is gone
}

Listener SetListener(Listener listener) { return std::exchange(CurrentListener(), std::move(listener)); }

}  // namespace Log
