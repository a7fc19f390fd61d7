#pragma once

#include <cmath>
#include <cstring>
#include <sstream>
#include <string>

#include "engine/stage/audio/sound_clip.h"

inline constexpr int humRate = 8000;

// A WAV file of one channel with a steady hum. Its samples are floats, so its peak may exceed 1, which is full scale.
inline SoundClipPtr Hum(std::string name, float seconds, float peak = 0.5f) {
    const auto count = static_cast<std::uint32_t>(seconds * humRate);
    std::string file = "RIFF....WAVEfmt ";
    const auto add = [&file](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    add(std::uint32_t{16});
    for (const int part : {3, 1}) add(static_cast<std::uint16_t>(part));
    for (const int part : {humRate, humRate * 4}) add(static_cast<std::uint32_t>(part));
    for (const int part : {4, 32}) add(static_cast<std::uint16_t>(part));
    file += "data";
    add(count * 4);
    for (std::uint32_t i = 0; i < count; ++i) add(peak * std::sin(static_cast<float>(i) * 0.5f));
    const auto size = static_cast<std::uint32_t>(file.size() - 8);
    std::memcpy(file.data() + 4, &size, 4);
    return SoundClip::Read(std::move(name), [file] { return std::make_unique<std::stringbuf>(file); });
}
