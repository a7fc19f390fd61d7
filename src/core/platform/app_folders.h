#pragma once

#include <filesystem>

// Where the program finds and keeps its files; set once by the program, by tests to folders of their own.
struct AppFolders {
    std::filesystem::path builtIn;     // resources that are part of the program: build flags, first scenes, settings
    std::filesystem::path shipped;     // packages that came with it
    std::filesystem::path persistent;  // the player's own: saves, downloaded packages

    static AppFolders& I();
};
