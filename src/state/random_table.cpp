/*
 * Builds a table of 65536 numbers from a fixed seed and deals them out in order, starting again
 * after the last.
 */
#include "state/random_table.h"

#include <random>

#include "engine/base/seeds.h"
#include "engine/base/text/log.h"
#include "state/game_state.h"

namespace {

// The same numbers on every machine and in every version: saved games rely on them.
std::vector<int> MakeTable() {
    constexpr int length = 65536;
    std::mt19937 numbers(20011);
    std::vector<int> table(length);
    // Dropping one of the 32 bits makes each number fit a non-negative int.
    for (int& number : table) number = static_cast<int>(numbers() >> 1);
    return table;
}

}  // namespace

RandomTableManager* RandomTableManager::I() { return &GameState::I()->random; }

RandomTableManager::RandomTableManager() : RandomTableManager(MakeTable()) {
    Initialize(static_cast<int>(NewSeed() % m_Table.size()));
}

RandomTableManager::RandomTableManager(std::vector<int> table) : m_Table(std::move(table)) {
    // The position is taken modulo the length, which must not be 0.
    if (m_Table.empty()) {
        Log::Error("randomTable.ParamTable.Length is 0");
        m_Table = {0};
    }
}

void RandomTableManager::Initialize(int seed) {
    m_Seed = seed;
    SetNowPos(seed);
}

void RandomTableManager::SetNowPos(int position) {
    const int length = GetTableLength();
    // A negative remainder is lifted into range: with length 10, -3 becomes 7.
    m_Position = (position % length + length) % length;
}

int RandomTableManager::GetRange(int min, int max) {
    if (min >= max) return max;
    const long long number = m_Table[m_Position];
    m_Position = (m_Position + 1) % GetTableLength();
    // The span of two ints can exceed int. Number 17 with min 5, max 15 gives 5 + 7 = 12.
    return static_cast<int>(min + number % (static_cast<long long>(max) - min));
}

bool RandomTableManager::CheckRandomPercent(int percent) {
    if (percent < 1) return false;
    if (percent > 99) return true;
    return GetRange(0, 100) < percent;
}
