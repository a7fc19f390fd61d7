#include "core/install.h"

#include "core/audio/sound_effects.h"
#include "core/common/language_changers.h"
#include "core/common/system_define.h"
#include "core/common/text_setting.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/input/gesture_detectors.h"
#include "core/input/tulvik_touch_manager.h"
#include "core/packages/sprite_changer.h"
#include "core/platform/iphone_x_tester.h"
#include "core/platform/save_file_manager.h"
#include "core/publisher/publisher_window.h"
#include "core/publisher/vorna_billing.h"
#include "core/publisher/vorna_eula.h"
#include "core/publisher/vorna_news.h"
#include "core/publisher/vorna_toiawase.h"
#include "core/scenes/canvas_controllers.h"
#include "core/scenes/fade.h"
#include "core/scenes/fade_image.h"
#include "core/scenes/m_safe_area.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/scene_effects.h"
#include "engine/base/templates/template_binder.h"
#include "ports/system.h"

void InstallCore() {
    Ports::System::debugMode = [] { return SystemDefine::I().GetSystemDefineData("DEBUG_MODE"); };
    Ports::System::jewelBalance = [] { return Vorna_Billing::Find() ? Vorna_Billing::I()->GetPoint() : 0; };

    // of the common-system scene
    RegisterComponents<SceneChangeManager, Fade, FadeImageCustom, GameSystem, GlobalParam, SoundManager,
                       FieldCanvasController, ScpCanvasController, FrontCanvasController, FadeCanvasController,
                       PublisherWindow, Vorna_Billing, Vorna_Eula, Vorna_News, Vorna_Toiawase, tulvikTouchManager,
                       TouchDetector, DragDetector, FlickDetector, SaveFileManager>();
    // of screens
    RegisterComponents<AnimationTriggerSetToEventFlag, CameraSetSafeArea, DisableParticle, FadeImage,
                       iPhoneXTester::Controller, LanguageObjectChanger, LanguageSpriteChanger, SoundEvent,
                       SoundExecutePlay, SpriteChanger, StarIconController, TextLabelSet, TextSetting, UVScroll,
                       ViewPosition>();
}
