/*
 * Copies the current colour of a particle effect to a full-screen tint each frame, once for the
 * tint behind the figures and once for the one in front. A third component mirrors the effect's
 * state into plain fields.
 */
#include "battle/flow/view/battle_screen.h"

#include "engine/stage/animation/particles.h"

namespace {

bool HasColors(const ParticleEffect& particle) { return !particle.ColorOverLife().keys.empty(); }
Color ColorNow(const ParticleEffect& particle) {
    // The colour keys are sampled by the fraction of the duration that has passed.
    return particle.ColorOverLife().At(particle.Time() / particle.Duration());
}

void Follow(const Component& driver, BattleTint* tint) {
    const auto* particle = driver.GetComponent<ParticleEffect>();
    // When the effect is not playing, the tint keeps its last colour.
    if (tint && particle && HasColors(*particle) && particle->IsPlaying()) tint->image->color = ColorNow(*particle);
}

}  // namespace

void BattleScreenSetting::Update() { Follow(*this, BattleScreen::Find()); }

void BattleScreenSetting::OnDestroy() {
    if (auto* tint = BattleScreen::Find()) tint->image->color = {0, 0, 0, 0};
}

void BattleScreenFrontSetting::Update() { Follow(*this, BattleScreenFront::Find()); }

void BattleParticleSystemParamView::Update() {
    const auto* particle = GetComponent<ParticleEffect>();
    if (!particle) return;
    isPlaying = particle->IsPlaying();
    time = particle->Time();
    duration = particle->Duration();
    colorOverLifetimeEnabled = HasColors(*particle);
    colorOverLifetimeColor = ColorNow(*particle);
}
