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
// Without them no request is possible.
inline constexpr std::array cannotDownload{
    "ゲームのデータをダウンロードするには、\nパッケージ libcurl4 と ca-certificates が必要です。\n"
    "インストールしてから、もう一度起動してください。",
    "To download its data, the game needs the packages\nlibcurl4 and ca-certificates.\n"
    "Please install them and start the game again."};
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
