#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Everything that a whole play-through must have done, with the effect seen in the game.
// clang-format off
inline constexpr std::string_view allDeeds[]{
    // Title and creation
    "continue", "load on the title", "choose a first job", "choose a first god", "type a name",
    // Gate and maps
    "set out", "look up a dungeon", "use a skip card", "walk a hard way", "gather", "open a chest",
    "recover on a map", "save on a map", "zoom the minimap", "return to town",
    // Battle
    "attack", "guard", "use a skill in battle", "use an item in battle", "attack with everybody", "fight automatically",
    "change tactics", "flee", "retry a lost battle", "revive with jewels", "give up a lost battle",
    // Guild
    "accept a quest", "give up a quest", "report a quest", "train a skill", "take a sub job", "change a main job",
    // Smithy
    "craft parts", "craft a piece", "craft from the tree", "craft by part", "sort a list", "set a rune", "move a rune",
    "dismantle a piece", "fill the shelves", "stock a shelf by hand", "change a price", "refill the shelves",
    "empty a shelf", "empty all shelves", "sell to customers",
    // Tavern, store, temple and arena
    "eat the full course", "order dishes",
    "buy items", "buy parts", "buy a book", "buy a rune", "sell items", "sell parts", "sell a piece",
    "look up what a material makes",
    "heal everybody", "heal one member", "change faith",
    "win in the arena", "spend arena points",
    // Menu
    "wear a piece", "take off a piece", "set a passive skill", "release a passive skill", "use an item", "use a skill",
    "keep a skill from automatic use", "change the formation", "swap two members", "rename a member",
    "read the quest log", "read the encyclopedia", "read the notes", "claim a trophy", "claim all trophies",
    "read the manual", "accept the terms",
    "change an option", "move the stick", "switch the language", "keep options over a restart",
    "save", "load in the menu", "return to the title", "buy with jewels", "unlock a rune",
};
// clang-format on

// An entry of that list. Any other text does not compile.
struct Deed {
    consteval Deed(const char* text) : name(text) {
        if (std::ranges::count(allDeeds, name) == 0) throw "This deed is not on the list";
    }

    std::string_view name;
};

// What the player has done and seen so far.
class Checklist {
public:
    void Tick(Deed deed) { m_LastDone[deed.name] = m_Chapter; }
    void See(const std::string& screen) { m_Screens.insert(screen); }
    void BeginChapter() { ++m_Chapter; }

    bool IsNew(Deed deed) const { return !m_LastDone.contains(deed.name); }
    // Not yet done in this chapter. Repeating a deed meets longer lists and larger numbers.
    bool IsDue(Deed deed) const { return IsNew(deed) || m_LastDone.at(deed.name) < m_Chapter; }

    std::vector<std::string> Missing() const;  // deeds, then screens

private:
    int m_Chapter = 0;
    std::map<std::string_view, int> m_LastDone;  // the chapter
    std::set<std::string> m_Screens;
};
