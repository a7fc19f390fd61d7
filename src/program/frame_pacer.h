#pragma once

#include <chrono>

// Frames begin evenly, a thirtieth of a second apart. While the game starts, behind a dark screen, and while the states
// of a screen change although no panel moves, one step only waits for the next one: frames are much shorter then, and
// only every thirtieth of a second is drawn. Sequences that may run there count seconds, not frames.
class FramePacer {
public:
    double WaitForNext();  // returns the seconds since the last frame began
    bool IsPictureDue();   // whether this frame is to be drawn; call it once a frame

    // How long the coming frame lasts if it would usually last so many seconds.
    static double LengthOf(double usualFrame);

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point m_Began = Clock::now(), m_Drawn;
};
