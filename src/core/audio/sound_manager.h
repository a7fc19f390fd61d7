#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/audio/sound_object.h"
#include "core/common/singleton_component.h"

// Music: one track, and during a change the next one behind it.
class SoundManager_BGM {
public:
    void Play(const SoundInfo& info, float fadeTime, float volume, Object& root);
    // During a change these apply to the next track; the current one still ends.
    void FadeIn(float time);
    void FadeOut(float time, float level, bool stop);
    void SetVolume(float volume);  // of the current track at once
    void Step();                   // once a frame: destroys an ended track and promotes the next

    SoundObject* Current() const { return m_CurrentBGM[0]; }
    SoundObject* Newest() const { return m_CurrentBGM[1] ? m_CurrentBGM[1] : m_CurrentBGM[0]; }
    bool IsPlaying() const { return Current() && Current()->IsPlaying(); }

private:
    void Promote();

    float m_Volume = 1;
    std::array<Ref<SoundObject>, 2> m_CurrentBGM;
};

// Effects, played on objects that are used again and again.
class SoundManager_SE {
public:
    explicit SoundManager_SE(Object& root);

    SoundObject* Play(const SoundInfo& info, float delay, float volume);
    void Stop(int id);  // the newest copy
    void StopAll(float fadeTime);
    void SetVolume(float volume) { m_Volumet = volume; }  // of effects started later
    float Volume() const { return m_Volumet; }
    void Step();  // once a frame: takes back one ended effect

private:
    static constexpr std::size_t m_ObjectListNum = 15, m_ObjectListNumMax = 100;

    SoundObject* FindNewest(int id) const;
    SoundObject* Rent();
    SoundObject& AddObject();

    Ref<Object> m_Root;
    std::vector<Ref<SoundObject>> m_ObjectList;  // all of them; the free ones are switched off
    std::vector<Ref<SoundObject>> m_PlayList;    // in the order of their starts
    float m_Volumet = 1;
};

// The sound service. Ids are rows of the SE and BGM tables, times are in seconds, and a volume multiplies the row's and
// the player's own. It is silent until the loading sequence has initialised it.
class SoundManager final : public SingletonComponent<SoundManager> {
public:
    void Initialize();  // once the tables are there
    bool isActive() const { return m_SE != nullptr; }

    SoundObject* PlaySE(int id, float delay = 0, float volume = 1);  // null when nothing could be started
    void StopSE(int id);
    void StopAllSE(float fadeTime);

    void PlayBGM(int id, float fadeTime, float volume = 1);
    void StopBGM(float fadeTime) { FadeOutBGM(fadeTime, 0, true); }
    void FadeOutBGM(float fadeTime, float level, bool stop);
    bool IsPlayBGM() const { return m_BGM.IsPlaying(); }
    bool isFadeBGM() const { return m_BGM.Current() && m_BGM.Current()->isFade(); }
    int GetPlayBGMID() const;    // 0 when no track plays, -1 before the start
    int GetWantedBGMID() const;  // the track asked for last, also while a jingle or the track before it ends; 0: none

    // Plays an effect and then starts a track (0: none), unless another one is asked for first; or mutes the music
    // while the effect lasts.
    SoundObject* PlayJingle(int id, int bgm_id, float volume);
    void PlayJingle(int id, float volume);

    void SetBGMVolume(float volume);
    void SetSEVolume(float volume);
    float GetSEVolume() const { return isActive() ? m_SE->Volume() : 0; }

    void Update() override;

private:
    Routine PlayAfter(float seconds, int bgm_id);
    Routine ReturnAfter(float seconds);

    std::vector<SoundInfo> mBGMSoundInfoList, mSESoundInfoList;
    SoundManager_BGM m_BGM;
    std::unique_ptr<SoundManager_SE> m_SE;
    RoutineHandle m_AfterJingle;
    int m_JingleBGM = 0;  // what it starts
};
