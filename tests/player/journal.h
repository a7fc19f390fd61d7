#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "engine/base/text/language.h"
#include "player/checklist.h"
#include "player/ledger.h"
#include "tables/DungeonLabel.h"
#include "tables/ScpLabel.h"

class Photographer;
class Session;

struct PlayOptions {
    Language language = Language::EN;
    std::filesystem::path folder;  // receives pictures, saves and the parties that met the bosses; may be empty
    bool takesPictures = true;     // needs a folder
    int firstChapter = 1;          // a later one is loaded from the saves that an earlier run left in the folder
    int lastChapter = 5;
    bool huntsMonsters = true;
    bool logsDays = false;
    std::function<void(Session&)> afterFrame;
};

struct Tally {
    int days = 0, battles = 0, defeats = 0;
    std::map<DungeonLabel, int> trips;
    Ledger ledger;
};

// What the player remembers from one run of the program to the next.
struct Journal {
    PlayOptions options;
    Photographer* photographer = nullptr;  // null: no pictures
    std::set<std::string> pictures;
    std::set<std::string> faults;  // each is reported once, and the play goes on

    Checklist checklist;
    Tally chapter;
    int day = 0, battles = 0;
    std::map<std::string, DungeonLabel> eventPlaces;  // where each event point and object was seen
    std::map<ScpLabel, int> scriptsSought;            // some events stay due for ever, such as signs
    std::set<std::string> done;                       // things to try once

    void Report(const std::string& fault);
    bool IsFirstTime(const std::string& what) { return done.insert(what).second; }
};
