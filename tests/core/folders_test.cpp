#include <filesystem>
#include <gtest/gtest.h>
#include <regex>

#include "engine/base/storage/whole_file.h"

namespace fs = std::filesystem;

// The folders form one library, so the linker does not notice a wrong dependency.
TEST(CoreFolders, TheServicesDoNotUseWhatIsBuiltOnThem) {
    const std::regex upper("#include \"core/(game|scenes|publisher)/.*");
    for (const char* folder : {"common", "platform", "audio", "input", "packages"})
        for (const auto& file : FilesIn(fs::path("src/core") / folder)) {
            const std::string text = FileExistsRead(file).value();
            std::smatch line;
            EXPECT_FALSE(std::regex_search(text, line, upper)) << file << ": " << line.str();
        }
}
