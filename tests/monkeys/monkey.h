#pragma once

#include <deque>
#include <random>
#include <string>
#include <vector>

#include "logbook.h"
#include "pilot/pilot.h"

// One run of the game under a player who taps, drags and presses the back key at random. At the first fault it prints
// what it did last and ends the process.
class Monkey final : public Pilot {
public:
    Monkey(unsigned seed, const std::filesystem::path& playerFolder, Logbook& logbook);

    // Starts from a saved game or the title and plays until the game quits; usually the process is killed before that.
    void Play();

private:
    [[noreturn]] void Fail(const std::string& why) override;
    void AfterFrame() override;

    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); }
    glm::vec2 AnyPoint();
    std::vector<int> CheckSlots();
    void SavePreparedGames();
    void ChooseBeginning(int slot);
    void WatchProgress();
    void Act();
    void Walk();
    void TapAnyButton();
    bool WantsToStay() const;
    Logbook::Counts& Counts() const { return m_Logbook.screens.at(m_Logbook.screen); }
    void Note(std::string action);

    unsigned m_Seed;
    std::mt19937 m_Random;
    std::deque<std::string> m_LastActions;
    Logbook& m_Logbook;
    std::vector<std::string> m_Screens;
    std::vector<double> m_LastSeen;  // for each screen, in seconds of the game
    double m_LastInput = 0;
};
