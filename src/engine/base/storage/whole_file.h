#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

std::optional<std::string> FileExistsRead(const std::filesystem::path& path);  // nothing if it cannot be read
bool WriteFile(const std::filesystem::path& path, std::string_view bytes);     // whole or not at all; makes its folder
