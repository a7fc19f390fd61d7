#pragma once

#include <array>
#include <functional>
#include <string>
#include <variant>

// One row of a debug list: its name, and a control that reads and changes the live game. It needs no screen.
struct DebugRow {
    struct Action {
        std::string caption;
        std::function<void()> press;
    };
    struct Choice {
        std::array<std::string, 2> captions;
        std::function<int()> chosen;
        std::function<void(int choice)> press;
    };
    struct Value {
        std::array<std::string, 4> captions;
        std::function<std::string()> text;
        std::function<void(int button)> press;
    };

    std::string name;
    std::variant<std::monostate, Action, Choice, Value> control;
};
