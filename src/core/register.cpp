#include "core/register.h"

#include "core/fade.h"
#include "core/gesture_detectors.h"
#include "core/global_param.h"
#include "core/language_changers.h"
#include "core/long_press.h"
#include "core/scene_effects.h"
#include "core/sound_effects.h"
#include "core/sprite_changer.h"
#include "core/tulvik_touch_manager.h"
#include "engine/base/template_binder.h"

void RegisterCoreComponents() {
    RegisterComponents<DisableParticle, DragDetector, Fade, FadeImageCustom, FlickDetector, GlobalParam,
                       LanguageObjectChanger, LanguageSpriteChanger, SoundEvent, SoundExecutePlay, SoundManager,
                       SpriteChanger, StarIconController, TouchDetector, tulvikTouchManager, UIButtonLongPress,
                       UILongPress, UILongPressEvent, UVScroll>();
}
