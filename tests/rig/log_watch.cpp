#include "rig/log_watch.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "engine/base/seeds.h"
#include "engine/base/text/log.h"

namespace {

struct Watch {
    std::vector<std::string> lines, expected, allowed;
    bool (*isTolerated)(std::string_view) = nullptr;  // set: the other warnings fail
};

Watch& TheWatch() {
    static Watch watch;
    return watch;
}

void OnLine(Log::Level level, std::string_view text) {
    Watch& watch = TheWatch();
    watch.lines.emplace_back(text);
    const auto wanted = std::find(watch.expected.begin(), watch.expected.end(), text);
    if (wanted != watch.expected.end()) {
        watch.expected.erase(wanted);
        return;
    }
    if (level == Log::Level::Notice) return;
    if (level == Log::Level::Warning && (!watch.isTolerated || watch.isTolerated(text))) return;
    for (const auto& part : watch.allowed)
        if (text.find(part) != std::string_view::npos) return;
    ADD_FAILURE() << "unexpected line in the log: " << text;
}

class LogListener : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        TheWatch() = {};
        RepeatSeeds(1);
    }
    void OnTestEnd(const testing::TestInfo&) override {
        for (const auto& text : std::exchange(TheWatch().expected, {})) ADD_FAILURE() << "never logged: " << text;
    }
};

}  // namespace

void ExpectError(std::string text) { TheWatch().expected.push_back(std::move(text)); }
void ExpectWarning(std::string text) { TheWatch().expected.push_back(std::move(text)); }
void AllowErrors(std::string part) { TheWatch().allowed.push_back(std::move(part)); }
void FailOnWarnings(bool (*isTolerated)(std::string_view)) { TheWatch().isTolerated = isTolerated; }
const std::vector<std::string>& LoggedLines() { return TheWatch().lines; }
bool WasLogged(std::string_view part) {
    const auto& lines = TheWatch().lines;
    return std::any_of(lines.begin(), lines.end(),
                       [&](const auto& line) { return line.find(part) != std::string::npos; });
}

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new LogListener);
    Log::SetListener(OnLine);
    return RUN_ALL_TESTS();
}
