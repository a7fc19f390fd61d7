/*
 * Describes the arena as a town facility and keeps its shared displays, the points window and the
 * entry icons, in step with the game. The constructor hands the frame the scene, event list, town,
 * title and top buttons. INIT requests the START clip with play off, TOP plays it and fills in the
 * figures, and a script that starts plays END.
 */
#include "town/arena/town_06_controller.h"

#include "rules/game.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

Town_06_Controller::Town_06_Controller()
    : FacilityController(
          {SceneFileLabel::TOWN_06,
           EventListLabel::EVENT_SYSTEM_07,
           TownLabel::TOWN_06,
           Text::SCENE_TITLE_ARENA,
           {{Text::BUTTON_ARENA_ENTRY, eTown06State::ARENA}, {Text::BUTTON_ARENA_POINTSHOP, eTown06State::ITEM}}}) {}

// Both displays take the same clip, yet only the entry display is asked for its state, so move
// them through here and not one by one.
void Town_06_Controller::UnionParamAnimation(eUIAnimationPlayType anime_type, bool play) {
    if (anime_type == END && battleNumAnimation->GetAnimationPlayType() != START) return;  // it would flash up
    leftFuncWindow->uiAnimation.StartAnimation(anime_type, play);
    battleNumAnimation->StartAnimation(anime_type, play);
}

void Town_06_Controller::UnionParamUpdate() {
    leftFuncWindow->SetParam(Text::TEXT_ARENA_POINT, Rules::Game().arenaPoint);
    GlobalDefine::LabelSetText(battleNumText, Text::TEXT_ARENA_ENTRY_NUM);
    // arenaNum counts the entries already used. If the maximum were 3 and 1 were used, left would
    // be 2: icons 0 and 1 get the tint for true, icon 2 the one for false.
    const int left = GlobalDefine::ARENA_NUM_MAX - Rules::Game().arenaNum;
    for (int i = 0; i < GlobalDefine::ARENA_NUM_MAX; ++i) battleNumIcon[i]->color = ArenaTint(i < left);
}

Routine Town_06_State_Init::Initialize() {
    // This method is no coroutine: the displays are set as soon as it is called, and the base's
    // routine is handed back to be awaited.
    Town_06_Controller::I()->UnionParamAnimation(START, false);
    return FacilityInitState::Initialize();
}

void Town_06_State_Init::OnScriptStarted() { Town_06_Controller::I()->UnionParamAnimation(END); }

void Town_06_State_Top::OnBuilt() {
    Town_06_Controller::I()->UnionParamAnimation(START);
    Town_06_Controller::I()->UnionParamUpdate();
}
