#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

std::string Digest(std::string_view bytes);  // as a file name

// Serialises assets to one string and back, for the cache between runs.
std::string Bundle(const std::map<std::string, std::string>& assets);
std::map<std::string, std::string> Unbundle(std::string_view bundle);

// Equal assets give equal bytes. Pictures and sounds are compressed already and are stored as they are.
bool WriteZip(const std::filesystem::path& file, const std::string& name,
              const std::map<std::string, std::string>& assets);
