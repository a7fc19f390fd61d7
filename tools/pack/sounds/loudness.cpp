#include "sounds/loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "sounds/waveform.h"

namespace {

using std::numbers::pi;

// A filter of the second order with the state of one channel.
struct Filter {
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

// The two filters of BS.1770 for any sample rate: a head's shelf of 4 dB, and the ear's deafness to deep tones.
Filter Shelf(double rate) {
    const double k = std::tan(pi * 1681.974450955533 / rate), q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Filter HighPass(double rate) {
    const double k = std::tan(pi * 38.13547087602444 / rate), q = 0.5003270373238773, a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

float Level(double power) {
    return power > 1e-10 ? static_cast<float>(-0.691 + 10 * std::log10(power)) : Loudness::silence;
}

}  // namespace

Loudness::Loudness(const Waveform& sound) {
    const auto frames = static_cast<std::size_t>(step * sound.rate),
               channels = static_cast<std::size_t>(sound.channels);
    m_Power.resize((sound.Frames() + frames - 1) / frames);
    for (std::size_t channel = 0; channel < channels; ++channel) {
        Filter shelf = Shelf(sound.rate), highPass = HighPass(sound.rate);
        for (std::size_t i = 0; i < sound.Frames(); ++i) {
            const double sample = highPass(shelf(sound.samples[i * channels + channel]));
            m_Power[i / frames] += sample * sample / static_cast<double>(frames);
        }
    }
}

float Loudness::Of(std::size_t from, std::size_t to) const {
    to = std::min(to, m_Power.size());
    if (from >= to) return silence;
    const auto begin = m_Power.begin() + static_cast<long>(from), end = m_Power.begin() + static_cast<long>(to);
    return Level(std::accumulate(begin, end, 0.0) / static_cast<double>(to - from));
}

float Loudness::Between(double from, double to) const {
    return Of(static_cast<std::size_t>(from / step), static_cast<std::size_t>(to / step));
}

float Loudness::Loudest(double window) const {
    const auto width = static_cast<std::size_t>(window / step);
    double sum = 0, most = 0;
    for (std::size_t i = 0; i < m_Power.size(); ++i) {
        sum += m_Power[i] - (i >= width ? m_Power[i - width] : 0);
        most = std::max(most, sum);
    }
    return Level(most / static_cast<double>(width));
}

float Loudness::Whole() const {
    constexpr std::size_t block = 40;
    const auto mean = [this](float gate) {
        double sum = 0, count = 0;
        for (std::size_t i = 0; i == 0 || i + block <= m_Power.size(); i += block / 4) {
            const float level = Of(i, i + block);
            if (level > gate) sum += std::pow(10, (level + 0.691) / 10), ++count;
        }
        return count > 0 ? Level(sum / count) : silence;
    };
    return mean(mean(-70) - 10);
}

SoundReport Examine(const Waveform& sound) {
    const Loudness loudness(sound);
    const double rate = sound.rate;
    const std::size_t frames = sound.Frames(), channels = static_cast<std::size_t>(sound.channels);
    SoundReport report{
        .length = static_cast<double>(frames) / rate, .whole = loudness.Whole(), .loudest = loudness.Loudest(0.2)};
    report.opening = loudness.Between(0, 3) - report.whole;

    double power = 0, change = 0;
    for (std::size_t i = 0; i < sound.samples.size(); ++i) {
        const double now = sound.samples[i], step = i >= channels ? now - sound.samples[i - channels] : 0;
        power += now * now, change += step * step;
        report.clicks += std::abs(step) > 1;
        report.peak = std::max(report.peak, std::abs(sound.samples[i]));
    }
    report.brightness = std::asin(std::min(1.0, std::sqrt(change / std::max(power, 1e-12)) / 2)) * rate / pi;

    const auto isHeard = [&](std::size_t frame) { return sound.Peak(frame) > report.peak * 0.02f; };
    std::size_t first = 0, last = frames;
    while (first < frames && !isHeard(first)) ++first;
    while (last > first && !isHeard(last - 1)) --last;
    report.before = static_cast<double>(first) / rate;
    report.after = static_cast<double>(frames - last) / rate;

    double quiet = 0, loudest = Loudness::silence;
    for (std::size_t i = 0; i < loudness.Steps() * 2; ++i) {  // twice round, for a hole where the ends meet
        const double time = static_cast<double>(i % loudness.Steps()) * Loudness::step;
        const float level = loudness.Between(time + 1e-6, time + Loudness::step + 1e-6);
        quiet = level < report.whole - 30 ? quiet + Loudness::step : 0;
        report.hole = std::max(report.hole, std::min(quiet, report.length));
        if (i < loudness.Steps() && level > loudest) loudest = level, report.attack = time - report.before;
    }
    report.attack = std::max(0.0, report.attack);
    return report;
}
