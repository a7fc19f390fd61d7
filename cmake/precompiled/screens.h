// Precompiled for the folders above src/ui: what nearly every screen includes. A change to one of these headers
// recompiles all screens, so only settled ones belong here.
#include "base.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/state_behaviour.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"
#include "ui/buttons/ui_button.h"
