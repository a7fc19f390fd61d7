#pragma once

#include <functional>

// The game's clocks. Tests drive them: Advance moves the frame clocks, SetSource replaces the real one.
class Clock {
public:
    Clock();

    // Begins a frame of the given length in seconds of real time.
    void Advance(double seconds);

    double Time() const { return m_Time; }   // scaled game time
    float Delta() const { return m_Delta; }  // scaled
    double UnscaledTime() const { return m_UnscaledTime; }
    float UnscaledDelta() const { return m_UnscaledDelta; }
    long FrameCount() const { return m_Frame; }

    // Real time, moving within a frame too.
    double RealTime() const { return m_Source(); }
    double SinceSceneLoaded() const { return RealTime() - m_SceneLoadedAt; }
    void MarkSceneLoaded() { m_SceneLoadedAt = RealTime(); }
    void SetSource(std::function<double()> source);

    float timeScale = 1;  // 1; in battle 1.2 or 1.8

private:
    std::function<double()> m_Source;
    double m_Time = 0, m_UnscaledTime = 0, m_SceneLoadedAt = 0;
    float m_Delta = 0, m_UnscaledDelta = 0;
    long m_Frame = 0;
};

// Long work inside a routine is cut into slices: `if (slice.IsOver()) co_await NextFrame();` after each unit of work.
class WorkSlice {
public:
    // now: any clock that moves within a frame.
    explicit WorkSlice(std::function<double()> now) : m_Now(std::move(now)), m_Began(m_Now()) {}
    WorkSlice(std::function<double()> now, double began) : m_Now(std::move(now)), m_Began(began) {}

    // True once more than 0.3 s have passed; the next slice then begins.
    bool IsOver() {
        const double now = m_Now();
        if (!(now - m_Began > limit)) return false;
        m_Began = now;
        return true;
    }

private:
    static constexpr double limit = 0.3;
    std::function<double()> m_Now;
    double m_Began;
};
