#pragma once

#include <functional>
#include <string>
#include <vector>

#include "rules/m_chara_param.h"
#include "tables/RandomNameLabel.h"

// The member who is being edited, and the random choices of party creation. It needs no screen.
class CreationDraft {
public:
    static constexpr auto& initJob = MCharaParam::initJob;  // a job number is an index into it

    // Creation has its own generator, so that it does not move the game's saved random sequence.
    CreationDraft();
    void Seed(unsigned seed);

    void LoadNames();  // from the RandomName table
    // A name for the gender in selectGen other than select_name. A list without another name gives its first one.
    std::string GetRandmeName(const std::string& select_name);

    void BeginHero();
    void BeginCompanion();  // loads member selectChara, or a fresh one, and remembers it for UndoEdit
    void RandomizeName();   // these three never draw the value that is already chosen
    void RandomizeJob();
    void RandomizeGod();
    void WriteMember() const;
    void UndoEdit() const;

    // Creates members 1 to 4 at random. No job is held by more than two of the five.
    void DealCompanions();

    CharacterInfo& Member() const;
    JobLabel SelectedJob() const;

    std::function<int(int count)> draw;  // uniform in 0 to count - 1

    int selectChara = -1;  // party index, -1 for none
    int selectGen = 0;     // 0 man, 1 woman
    int selectJob = -1;    // job number, -1 for none
    GodLabel selectGod = GodLabel::GOD_01_SUN;
    std::string selectName;

private:
    int DrawOther(int count, int current);

    int backGen = 0, backJob = -1;
    GodLabel backGod = GodLabel::GOD_01_SUN;
    std::string backName;
    std::vector<RandomNameLabel> randomName1List, randomName2List;  // men, women
};
