#pragma once

#include <span>
#include <string>
#include <string_view>

class Studio;

// A step of the command line: "verb" or "verb=value".
struct Step {
    std::string_view example;  // as the usage shows it
    std::string_view help;
    void (*run)(Studio& studio, const std::string& value);

    std::string_view Verb() const { return example.substr(0, example.find('=')); }
};

std::span<const Step> AllSteps();
