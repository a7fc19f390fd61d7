#pragma once

#include <cstddef>
#include <filesystem>
#include <string>
#include <vector>

// Decoded sound: frames of one or two samples. Compressed music can exceed full scale, which is 1.
struct Waveform {
    std::vector<float> samples;
    int channels = 1, rate = 44100;

    std::size_t Frames() const { return samples.size() / static_cast<std::size_t>(channels); }
    std::size_t FrameAt(double seconds) const;  // the last one at most
    float Peak(std::size_t frame) const;        // of its loudest channel

    Waveform Part(std::size_t begin, std::size_t end) const;
    void Fade(double in, double out);  // seconds
    void Amplify(float gain);
    // Lowers the moments around peaks that exceed the ceiling.
    void Limit(float ceiling);
};

// Both throw when the file cannot be read.
Waveform ReadWaveform(const std::filesystem::path& file);
Waveform ParseWaveform(std::string bytes);

std::string ToWav(const Waveform& sound);  // 16 bits
std::string ToOgg(const Waveform& sound);  // Vorbis; equal sounds give equal bytes
