#pragma once

#include <vector>

// Every random number of the game's rules: a fixed table, read at a moving position that is saved with the game, so
// that a loaded game goes on with the same numbers. Each call uses one number or, where it says so, none.
class RandomTableManager {
public:
    static RandomTableManager* I();  // of the game in progress

    RandomTableManager();  // the game's own table, from a random position
    explicit RandomTableManager(std::vector<int> table);

    void Initialize(int seed);  // the position to begin at
    int GetSeed() const { return m_Seed; }
    int GetNowPos() const { return m_Position; }
    void SetNowPos(int position);  // positions outside the table wrap
    int GetTableLength() const { return static_cast<int>(m_Table.size()); }

    // Returns a number from min to max - 1; or max, without using a number, when the range is empty.
    int GetRange(int min, int max);
    // Returns true with the given chance in percent. A certain result uses no number.
    bool CheckRandomPercent(int percent);

private:
    std::vector<int> m_Table;  // numbers from 0 on
    int m_Seed = 0;
    int m_Position = 0;  // of the next one
};
