#pragma once

#include "engine/base/objects/life.h"
#include "engine/stage/render/color.h"
#include "state/character.h"
#include "state/options.h"
#include "tables/EffectLabel.h"

class MapEventBase;
class Object;

// What MFunc does with scenes and their objects; its rules are in rules/m_func.h.
namespace MFunc {

// Sets the game's activeSceneLabel to the loaded map or town scene, unless it is set already.
void FindNowMapScene();

// The player entered or left a map event's area. The field's OK button is enabled while the list is not empty.
void ActiveEvent_Set(Ref<MapEventBase> event);
void ActiveEvent_Remove(Ref<MapEventBase> event);

// Shows or hides the field's controls, as the options want them.
void SetUIEnable(bool flag);

// A scene object and everything below it.
void SetLayerRecursively(Object& object, int layer);

// Plays its sounds and ends by itself. Null when there is nothing to see for that side.
Object* CreateEffect(EffectLabel label, eCharacterType side, Object* parent, bool withSounds = true);

}  // namespace MFunc

namespace MCharaParam {

Color GetRegistColor(int value);  // of a resistance

}  // namespace MCharaParam
