#pragma once

#include <vector>

#include "catalog/catalog_list.h"
#include "core/scenes/screen_owner.h"
#include "core/scenes/state_behaviour.h"
#include "tables/ScpLabel.h"

enum class eMessageTestState { INIT, LIST, MAX };

// The scene "MessageText": plays any event script. From its first opening on, the end of every script loads it again.
class MessageText_Controller final : public ScreenOwner<MessageText_Controller, eMessageTestState> {
public:
    ScpLabel playScpLabel = ScpLabel::NONE;  // for INIT to play; without one it opens the list
};

class MessageText_State_Init final : public StateBehaviour {
public:
    Routine Initialize() override;
    void UpdateState() override;

private:
    bool m_HasStartedScript = false;
};

class MessageText_State_List final : public StateBehaviour {
public:
    // Fifty scripts to a tab, and all the rest on the last one.
    static std::vector<ScpLabel> ScriptsOfTab(int tab);

    Routine Initialize() override;
    Routine DestroyState() override;

    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("scrollParam", scrollParam);
    }

private:
    void Initialize_List();
    void Play(int index);

    CatalogList scrollParam;
    std::vector<ScpLabel> m_List;  // of the shown tab
};
