#include "core/register.h"

#include "core/button_ex.h"
#include "core/canvas_controllers.h"
#include "core/fade.h"
#include "core/fade_image.h"
#include "core/game_system.h"
#include "core/gesture_detectors.h"
#include "core/global_param.h"
#include "core/iphone_x_tester.h"
#include "core/language_changers.h"
#include "core/long_press.h"
#include "core/m_safe_area.h"
#include "core/ports.h"
#include "core/publisher_window.h"
#include "core/save_file_manager.h"
#include "core/scene_change_manager.h"
#include "core/scene_effects.h"
#include "core/sound_effects.h"
#include "core/sprite_changer.h"
#include "core/system_define.h"
#include "core/text_setting.h"
#include "core/tulvik_touch_manager.h"
#include "core/vorna_billing.h"
#include "core/vorna_eula.h"
#include "core/vorna_news.h"
#include "core/vorna_toiawase.h"
#include "engine/base/template_binder.h"
#include "rules/ports.h"

namespace {

void AnswerRules() {
    Rules::Ports& ports = Rules::ThePorts();
    ports.debugMode = [] { return SystemDefine::I().GetSystemDefineData("DEBUG_MODE"); };
    ports.jewelBalance = [] { return Vorna_Billing::IsActive(false) ? Vorna_Billing::I()->GetPoint() : 0; };
    ports.readOptions = [] { ThePorts().saving.SystemLoad(); };
}

}  // namespace

void RegisterCoreComponents() {
    AnswerRules();
    // of the common-system scene
    RegisterComponents<SceneChangeManager, Fade, FadeImageCustom, GameSystem, GlobalParam, SoundManager,
                       FieldCanvasController, ScpCanvasController, FrontCanvasController, FadeCanvasController,
                       PublisherWindow, Vorna_Billing, Vorna_Eula, Vorna_News, Vorna_Toiawase, tulvikTouchManager,
                       TouchDetector, DragDetector, FlickDetector, SaveFileManager>();
    // of screens
    RegisterComponents<ButtonEx, ButtonExDoStateTransition, ChildColorChangeButton, UIButtonLongPress, UILongPress,
                       UILongPressEvent>();
    RegisterComponents<AnimationTriggerSetToEventFlag, CameraSetSafeArea, DisableParticle, FadeImage,
                       iPhoneXTester::Controller, LanguageObjectChanger, LanguageSpriteChanger, SoundEvent,
                       SoundExecutePlay, SpriteChanger, StarIconController, TextLabelSet, TextSetting, UVScroll,
                       ViewPosition>();
}
