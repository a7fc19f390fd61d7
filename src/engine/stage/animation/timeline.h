#pragma once

#include "engine/base/objects/component.h"

// Something that happens over a stretch of a timeline. It is placed on the timeline's object or below it.
class TimelineClip : public Component {
public:
    float start = 0, duration = 1;  // seconds

    virtual void OnTimelineStart() {}
    virtual void OnClipStart() {}
    // Every frame of the clip, with the seconds since its start. The last call is always the one at its full duration,
    // however slow the frames are.
    virtual void OnClipFrame(float time) {}

    void Fields(auto& f) {
        f("start", start);
        f("duration", duration);
    }

private:
    friend class Timeline;
    enum { Waiting, Running, Over } m_State = Waiting;
};

// Plays its clips once, on game time.
class Timeline final : public Component {
public:
    void Play();
    bool IsPlaying() const { return m_Playing && IsRunning(); }
    float Time() const { return m_Time; }

    void Start() override {
        if (m_PlaysAtStart) Play();
    }

    void Fields(auto& f) { f("playsAtStart", m_PlaysAtStart); }

private:
    bool Step();

    std::vector<Ref<TimelineClip>> m_Clips;
    float m_Time = 0;
    bool m_Playing = false, m_Fresh = false, m_PlaysAtStart = false;
};
