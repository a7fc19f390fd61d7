#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "pack.h"

// The order of Japanese names in a dictionary. readings.txt says how their words are read.
class Readings {
public:
    explicit Readings(Pack& pack);

    // What a name sorts by; reports an error if nobody says how to read it.
    std::string KeyOf(std::string_view name) const;

private:
    static constexpr std::string_view m_File = "tables/readings.txt";

    Pack& m_Pack;
    std::map<std::string, std::string, std::greater<>> m_Words;  // the longer of two words that begin alike comes first
};
