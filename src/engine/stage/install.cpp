#include "engine/stage/install.h"

#include "engine/base/templates/template_binder.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/animation/particles.h"
#include "engine/stage/animation/timeline.h"
#include "engine/stage/audio/audio_player.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/bar.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/canvas/row.h"
#include "engine/stage/canvas/scroll_view.h"
#include "engine/stage/text/label.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/map_camera.h"
#include "engine/stage/view/terrain.h"

void InstallStage() {
    RegisterElement("graph", &ReadAnimationGraph);
    RegisterComponents<Canvas, AlphaGroup, Mask, Image, Label, Row, Button, ScrollView, ScrollBar, Animator,
                       ParticleEffect, Timeline, AudioPlayer, MapCamera, Billboard, Terrain>();
}
