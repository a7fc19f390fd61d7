#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <vector>

#include "engine/base/seeds.h"
#include "player/playthrough.h"

namespace {

constexpr const char* usage = R"(playthrough [OPTION...] [FOLDER]
  FOLDER         receives pictures/, bosses/ and data/, whose slots hold the start of each chapter
  --japanese     plays in Japanese
  --from=N       starts at chapter N, from the saves that an earlier run left in FOLDER
  --until=N      stops after chapter N
  --seed=N       repeats the run of that number; otherwise the numbers are new each time
  --peaceful     fights only what catches it, as many people do
  --no-pictures
  --days         prints a line for each day
)";

}  // namespace

int main(int count, char** values) {
    PlayOptions options;
    for (const std::string_view word : std::vector<std::string_view>(values + 1, values + count)) {
        const auto number = [&] { return std::atoi(word.substr(word.find('=') + 1).data()); };
        if (word == "--japanese")
            options.language = Language::JP;
        else if (word.starts_with("--from="))
            options.firstChapter = number();
        else if (word.starts_with("--until="))
            options.lastChapter = number();
        else if (word.starts_with("--seed="))
            RepeatSeeds(static_cast<unsigned>(number()));
        else if (word == "--peaceful")
            options.huntsMonsters = false;
        else if (word == "--no-pictures")
            options.takesPictures = false;
        else if (word == "--days")
            options.logsDays = true;
        else if (!word.starts_with('-'))
            options.folder = word;
        else
            return std::fputs(usage, stderr), 2;
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    return PlayThrough(options) ? 0 : 1;
}
