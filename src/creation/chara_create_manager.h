#pragma once

#include <string>
#include <vector>

#include "core/scenes/screen_owner.h"
#include "creation/creation_draft.h"

enum class eCharaCreateState { INIT, CHARA_LIST, CHARA, JOB, GOD, STATUS, END, NAME_ENTRY, MAX };

// The scene in which a new game's party is made. The opening script loads it twice, for the hero and for the four
// companions, and names the pass in GlobalParam::openingSeq. The scene never saves and never changes the scene.
class CharaCreate_Manager final : public ScreenOwner<CharaCreate_Manager, eCharaCreateState>, public CreationDraft {
public:
    static bool IsHeroPass();

    // Without a handler the back key does nothing; left unbound, it would offer to return to the title.
    void SetBackKey(Callback<> handler);

    void FinishPass();  // darkens the screen, from which the waiting script takes over

private:
    void OnGameLoaded() override;
};

// Chooses the first screen of the pass.
class CharaCreate_State_Init final : public StateBehaviour {
public:
    Routine Initialize() override;
    void UpdateState() override;

    void Fields(auto& f) {
        f("hideCanvas", hideCanvas);
        f("preloadPrefabs", preloadPrefabs, Optional);
    }

private:
    std::vector<std::string> preloadPrefabs;  // templates instantiated once, hidden, so that their first use is quick
};

// Tells the script that the pass is over.
class CharaCreate_State_End final : public StateBehaviour {
public:
    Routine Initialize() override;
};
