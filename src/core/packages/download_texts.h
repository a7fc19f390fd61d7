#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/base/text/language.h"

// What the player reads about packages. No table may be loaded yet.
namespace DownloadTexts {

// For what another start may mend. Japanese, English.
inline constexpr std::array startAgain{"ゲームを続けることができません。\nもう一度起動してください。",
                                       "The game cannot go on.\nPlease start it again."};
// During play.
inline constexpr std::array renewed{"ゲームのデータが新しくなりました。\n次の起動時にダウンロードします。",
                                    "There is new data for the game.\nIt will be downloaded at the next start."};
inline constexpr std::array damaged{"ゲームのデータの一部が壊れています。\nゲームをインストールし直してください。",
                                    "Some of the game's data is damaged.\nPlease install the game again."};

std::string SizeText(std::int64_t bytes);
std::string Progress(Language language, int done, int total);
// The download waits for so many free bytes, or with 0 for the permission to write.
std::string WaitsForStorage(Language language, std::int64_t bytes);

}  // namespace DownloadTexts
