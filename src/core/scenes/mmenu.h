#pragma once

#include "core/game/global_define.h"
#include "core/game/global_param.h"

// Opens and closes the overlay scenes "Menu" and "Battle" on top of the scene that stays loaded below. A launch is
// ignored while the screen fades or changes its scene.
//
// fadeout_callback runs once the screen is dark, before the overlay is loaded; destroy_callback after it was unloaded,
// before the screen brightens; end_callback when everything is done. Any may be absent.
namespace MMenu {

void StartMenu(eMenuState menu_state, bool auto_save, GlobalDefine::CallbackIEnumerator fadeout_callback,
               GlobalDefine::CallbackIEnumerator destroy_callback, GlobalDefine::CallbackDefault end_callback);
void EndMenu();

// The encounter is in GlobalParam: enemyUnitLabel, enemyUnitBGName, enemyPointLabel, endEventLabel, arenaLeague.
void StartBattle(bool auto_save, GlobalDefine::CallbackIEnumerator fadeout_callback,
                 GlobalDefine::CallbackIEnumerator destroy_callback, GlobalDefine::CallbackDefault end_callback);
void EndBattle();

}  // namespace MMenu

// The debug screen, in debug builds.
namespace MFunc {

void StartDebug(GlobalDefine::CallbackIEnumerator fadeout_callback, GlobalDefine::CallbackIEnumerator destroy_callback,
                GlobalDefine::CallbackDefault end_callback);
void EndDebug();

}  // namespace MFunc
