#include "core/audio/sound_object.h"

#include <algorithm>

#include "engine/base/objects/world.h"

void SoundObject::OnAwake() { m_Player = &GetObject().AddComponent<AudioPlayer>(); }

void SoundObject::Play(const SoundInfo& info, float level, float delay) {
    m_Info = &info;
    m_Player->clip = FindSound(info.FileName);
    m_Player->loop = info.IsLoop;
    m_FadeVolume = 1;
    SetVolume(level);
    m_Player->Stop();
    FadeIn(0, delay);
}

void SoundObject::FadeIn(float time, float delay) {
    if (!IsPlaying()) m_Player->Play(delay);
    m_Fade.Stop();
    m_Fade = StartRoutine(Fade(time, 1, false));
}

void SoundObject::FadeOut(float time, float level, bool stop) {
    m_Fade.Stop();
    m_Fade = StartRoutine(Fade(time, level, stop));
}

Routine SoundObject::Fade(float time, float level, bool stop) {
    while (time > 0 && m_FadeVolume != level) {
        const float step = World::Current().clock.Delta() / time;
        m_FadeVolume =
            m_FadeVolume < level ? std::min(level, m_FadeVolume + step) : std::max(level, m_FadeVolume - step);
        Apply();
        co_await NextFrame();
    }
    m_FadeVolume = level;
    Apply();
    if (stop) m_Player->Stop();
}

void SoundObject::Stop() {
    m_Player->Stop();
    m_FadeVolume = 0;
}

void SoundObject::SetVolume(float level) {
    m_BaseVolume = level;
    Apply();
}
