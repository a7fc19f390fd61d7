#include "core/audio/sound_effects.h"

#include "engine/base/objects/world.h"
#include "engine/stage/animation/particles.h"

void SoundExecutePlay::Update() {
    World& world = World::Current();
    const auto* effect = GetComponent<ParticleEffect>();
    if (!effect || !effect->IsPlaying()) {
        world.Destroy(m_Sound);
        m_Elapsed = 0;
        m_Started = false;
        return;
    }
    if (delayTime < m_Elapsed && !m_Started && clip) {
        m_Sound = &world.Create("sound", &GetObject());
        auto& player = m_Sound->AddComponent<AudioPlayer>();
        player.clip = clip;
        player.SetVolume(SoundManager::Find() ? SoundManager::I()->GetSEVolume() : 1);
        player.Play();
        m_Started = true;
    }
    m_Elapsed += world.clock.Delta();
}
