#pragma once

#include "core/common/singleton_component.h"
#include "engine/base/text/fields.h"
#include "engine/stage/animation/timeline.h"

// The scene "Ending": plays the credits, counts the game as cleared, opens the save page, and goes to the title.
class EndingManager final : public SingletonComponent<EndingManager> {
public:
    void OnAwake() override { endingObject->SetActive(false); }
    void Start() override { StartRoutine(Play()); }

    void Fields(auto& f) {
        f("endingObject", endingObject);
        f("m_PlayableDirector", m_PlayableDirector, Optional);
    }

private:
    Routine Play();
    Routine Open();
    void ShowClearMessage();
    Routine Save();
    Routine _EndMenu();

    Ref<Object> endingObject;  // the timeline and all that it animates
    Ref<Timeline> m_PlayableDirector;
};
