#include "engine/stage/components.h"

#include "engine/base/template_binder.h"
#include "engine/stage/alpha_group.h"
#include "engine/stage/animator.h"
#include "engine/stage/audio_player.h"
#include "engine/stage/bar.h"
#include "engine/stage/button.h"
#include "engine/stage/canvas.h"
#include "engine/stage/image.h"
#include "engine/stage/label.h"
#include "engine/stage/particles.h"
#include "engine/stage/row.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/timeline.h"

void RegisterStageComponents() {
    RegisterElement("graph", &ReadAnimationGraph);
    RegisterComponents<Canvas, AlphaGroup, Mask, Image, Label, Row, Button, ScrollView, ScrollBar, Animator,
                       ParticleEffect, Timeline, AudioPlayer>();
}
