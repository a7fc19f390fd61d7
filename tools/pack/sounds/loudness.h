#pragma once

#include <cstddef>
#include <vector>

struct Waveform;

// How loud a sound is from moment to moment, weighted like the ear (ITU-R BS.1770). Levels are LUFS: 10 more sound
// twice as loud. Times are seconds.
class Loudness {
public:
    static constexpr double step = 0.01;
    static constexpr float silence = -100;

    explicit Loudness(const Waveform& sound);

    float Between(double from, double to) const;
    float Loudest(double window) const;
    float Whole() const;  // without the pauses
    std::size_t Steps() const { return m_Power.size(); }

private:
    float Of(std::size_t from, std::size_t to) const;  // steps

    std::vector<double> m_Power;  // of each step
};

struct SoundReport {
    double length = 0;
    float whole = 0, loudest = 0;  // LUFS; the loudest fifth of a second
    float opening = 0;             // LUFS of the first three seconds, against the whole
    float peak = 0;
    int clicks = 0;         // jumps from one sample to the next by more than full scale
    double before = 0;      // until the first sample above 2 % of the peak
    double after = 0;       // since the last one
    double hole = 0;        // the longest stretch 30 LU under the whole, also round the loop
    double attack = 0;      // from there to the loudest moment
    double brightness = 0;  // mean frequency, Hz
};
SoundReport Examine(const Waveform& sound);
