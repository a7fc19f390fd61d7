#include "ending/install.h"

#include "ending/ending_clips.h"
#include "ending/ending_manager.h"
#include "engine/base/templates/template_binder.h"

void InstallEnding() {
    RegisterComponents<EndingManager, Ending_Text, Ending_ScaleBG, Ending_ScreenShot, Ending_ScreenShot_Connect,
                       Ending_CloudMove>();
}
