#include "engine/stage/audio/audio_player.h"

#include <cmath>

#include "engine/base/objects/world.h"

std::deque<PlayedSound>& SoundLog() {
    static std::deque<PlayedSound> log;
    return log;
}

void AudioPlayer::Play(float delay) {
    Stop();
    if (!clip || !IsRunning()) return;
    constexpr std::size_t longestLog = 256;
    SoundLog().push_back({clip->Name(), m_Volume, delay, loop});
    if (SoundLog().size() > longestLog) SoundLog().pop_front();

    m_Played = clip;
    m_HeardFrom = World::Current().clock.UnscaledTime() + delay;
    m_Waits = true;
    Update();
}

void AudioPlayer::Stop() {
    if (auto* output = SoundOutput::Current(); output && m_Voice) output->Stop(m_Voice);
    m_Voice = 0;
    m_Played = nullptr;
    m_Waits = false;
}

void AudioPlayer::Update() {
    if (!m_Waits || Elapsed() < 0) return;
    m_Waits = false;
    if (auto* output = SoundOutput::Current()) m_Voice = output->Start(m_Played, m_Volume, loop);
}

double AudioPlayer::Elapsed() const { return World::Current().clock.UnscaledTime() - m_HeardFrom; }

bool AudioPlayer::IsPlaying() const { return m_Played && (loop || Elapsed() < m_Played->Length()); }

float AudioPlayer::Time() const {
    const double elapsed = Elapsed();
    return IsPlaying() && elapsed > 0 ? static_cast<float>(std::fmod(elapsed, m_Played->Length())) : 0;
}

void AudioPlayer::SetVolume(float volume) {
    if (volume == m_Volume) return;
    m_Volume = volume;
    if (auto* output = SoundOutput::Current(); output && m_Voice) output->SetVolume(m_Voice, volume);
}
