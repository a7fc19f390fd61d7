#include "core/packages/download_texts.h"

#include <fmt/format.h>

#include "core/packages/package_places.h"

namespace {

std::string In(Language language, const char* jp, const char* en) { return language == Language::JP ? jp : en; }

}  // namespace

std::string DownloadTexts::SizeText(std::int64_t bytes) {
    if (bytes < 1024) return fmt::format("{} B", bytes);
    if (bytes < 1024 * 1024) return fmt::format("{:.2f} KB", static_cast<float>(bytes) / 1024);
    return fmt::format("{:.2f} MB", static_cast<float>(bytes) / (1024 * 1024));
}

std::string DownloadTexts::Progress(Language language, int done, int total) {
    return In(language, "ダウンロード中 ", "Downloading data...") + SizeText(done) + " / " + SizeText(total);
}

std::string DownloadTexts::WaitsForStorage(Language language, std::int64_t bytes) {
    if (bytes > 0)
        return In(language, "空き容量が足りません。約", "There is not enough free space: about ") + SizeText(bytes) +
               In(language, "の空きが必要です。\n空きができると、ダウンロードは自動的に再開します。",
                  " is needed.\nThe download then continues by itself.");
    return In(language, "データを保存できません。\nこのフォルダーへの書き込みを許可してください：\n",
              "The data cannot be stored.\nPlease allow writing to this folder:\n") +
           PackagePlaces::Cache().string();
}
