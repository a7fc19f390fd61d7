#pragma once

#include <fmt/core.h>
#include <functional>
#include <string>
#include <string_view>

// Failures are logged here, and the failing function returns a neutral value so that the game goes on.
namespace Log {

enum class Level { Notice, Warning, Error };

void Write(Level level, std::string_view text);

template <class... Args>
void Notice(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Notice, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Error, fmt::format(text, std::forward<Args>(args)...));
}

using Listener = std::function<void(Level, std::string_view)>;

// Sends every line to the listener instead of the standard error stream, until it is cleared. Returns the previous
// listener.
Listener SetListener(Listener listener);

}  // namespace Log
