#include "core/scenes/scene_effects.h"

#include <glm/common.hpp>

#include "core/game/game_system.h"
#include "engine/base/objects/world.h"
#include "engine/stage/animation/particles.h"
#include "engine/stage/view/scrolling_texture.h"
#include "rules/m_func.h"
#include "state/current_options.h"

void UVScroll::Start() { updateTime = World::Current().clock.Time(); }

void UVScroll::Update() {
    auto* texture = GetComponent<ScrollingTexture>();
    if (!texture) return;
    if (GlobalStaticParam::OptionData().GameMode != eOptionParam_GameMode::Normal) {
        if (++skipFrame <= skipFrameMax) return;
        skipFrame = 0;
    }
    const Clock& clock = World::Current().clock;
    glm::vec2& offset = texture->textureOffset;
    offset += speed * clock.Delta() / 100.0f;

    constexpr double longest = 10;  // seconds; a growing offset would lose its small steps
    if (clock.Time() - updateTime <= longest) return;
    offset -= glm::trunc(offset);
    updateTime = clock.Time();
}

Routine DisableParticle::WaitForEnd() {
    co_await NextFrame();  // the effect is switched on in the same call, perhaps after this
    const auto* effect = GetComponent<ParticleEffect>();
    while (effect && effect->IsAlive()) co_await NextFrame();
    GetObject().SetActive(false);
}

Routine AnimationTriggerSetToEventFlag::SetTrigger() {
    co_await WaitUntil{[] { return GameSystem::IsActive(false) && !GameSystem::I()->isLoad(); }};
    if (!animator) co_return;
    if (MFunc::IfFlagParam(flagLabel, conparisonLabel, value))
        animator->SetTrigger(triggerName);
    else
        animator->ResetTrigger(triggerName);
}
