#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

std::optional<std::string> FileExistsRead(const std::filesystem::path& path);  // nothing if it cannot be read
bool WriteFile(const std::filesystem::path& path, std::string_view bytes);     // whole or not at all; makes its folder

// The files in a folder with that ending, sorted. The hidden ones that some editors keep beside a file that is not
// saved yet are left out.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view ending = {});
// The same with those of the folders in it that are not hidden.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder, std::string_view ending = {});
