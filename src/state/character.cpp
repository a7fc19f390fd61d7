#include "state/character.h"

#include "engine/base/at.h"

// NOLINTNEXTLINE(bugprone-copy-constructor-init): a copy of the base would share the entries
SkillList::SkillList(const SkillList& other) : vector() {
    reserve(other.size());
    for (const auto& skill : other) Add(skill->label, skill->lv);
}

SkillLvInfo& SkillList::Add(SkillLabel label, int lv) {
    return *emplace_back(std::make_shared<SkillLvInfo>(SkillLvInfo{label, lv}));
}

void SkillList::resize(std::size_t count) {
    if (count < size()) erase(begin() + static_cast<std::ptrdiff_t>(count), end());
    while (size() < count) Add(SkillLabel::NONE, 0);
}

bool CharacterInfo::StateCheck(StateLabel state) const { return At(stateList, state).turn > 0; }
int CharacterInfo::StateGetParam(StateLabel state) const { return StateCheck(state) ? At(stateList, state).param : 0; }
int CharacterInfo::StateGetTurn(StateLabel state) const { return StateCheck(state) ? At(stateList, state).turn : 0; }
void CharacterInfo::StateClear(StateLabel state) { At(stateList, state) = {}; }
void CharacterInfo::StateClearAll() { stateList = {}; }
void CharacterInfo::StateSet(StateLabel state, int param, int turn) { At(stateList, state) = {param, turn}; }
