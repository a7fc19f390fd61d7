#include "engine/stage/render/texture.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <epoxy/gl.h>
#include <glm/common.hpp>

#include "engine/base/log.h"

namespace {

int g_Driver = 1, g_Changes = 0;

bool HasFullAlpha(const std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 3; i < rgba.size(); i += 4)
        if (rgba[i] != 255) return false;
    return true;
}

// The mean of four pixels, two of their channels at a time.
std::uint32_t Mean(const std::uint8_t* corner, glm::ivec2 step) {
    constexpr std::uint32_t everyOther = 0x00ff00ff;
    std::uint32_t even = 0x00020002, odd = even;  // rounds
    for (const int offset : {0, step.x, step.y, step.x + step.y}) {
        std::uint32_t pixel;
        std::memcpy(&pixel, corner + offset, sizeof pixel);
        even += pixel & everyOther;
        odd += pixel >> 8 & everyOther;
    }
    return (even >> 2 & everyOther) | (odd >> 2 & everyOther) << 8;
}

// Half as wide and high, at the beginning of the same bytes.
void Halve(std::vector<std::uint8_t>& rgba, glm::ivec2& size) {
    const glm::ivec2 half = glm::max(size / 2, glm::ivec2(1)), step(size.x > 1 ? 4 : 0, size.y > 1 ? size.x * 4 : 0);
    std::uint8_t* to = rgba.data();
    for (int y = 0; y < half.y; ++y) {
        const std::uint8_t* from = rgba.data() + static_cast<std::size_t>(y) * 2 * size.x * 4;
        for (int x = 0; x < half.x; ++x, from += 8, to += 4) {
            const std::uint32_t mean = Mean(from, step);
            std::memcpy(to, &mean, sizeof mean);
        }
    }
    size = half;
}

void Send(Texture::Kind kind, int level, glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, level, corner.x, corner.y, size.x, size.y,
                    kind == Texture::Kind::Coverage ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, bytes);
}

// For icons and figures shown at less than their half size. Made here, since a software driver compiles a shader for it
// and takes a third of a second. Grounds do without: smaller levels cost such drivers time in every frame.
void AddSmallerLevels(std::vector<std::uint8_t> rgba, glm::ivec2 size, int levels) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    for (int level = 1; level < levels; ++level) {
        Halve(rgba, size);
        Send(Texture::Kind::Color, level, {0, 0}, size, rgba.data());
    }
}

void SetParameters(bool isCoverage, bool repeats) {
    const GLint wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    if (!isCoverage) return;
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);  // reads as premultiplied white
}

}  // namespace

void Texture::DriverClosed() { ++g_Driver; }

bool Texture::IsLoaded() const { return m_Handle && m_Driver == g_Driver; }

Texture::~Texture() {
    MarkChange();  // another one may take its address
    if (IsLoaded()) glDeleteTextures(1, &m_Handle);
}

std::vector<std::uint8_t> Texture::ReadBytes() const {
    if (m_Load) return m_Load();
    std::vector<std::uint8_t> bytes;
    const auto append = [&](int, std::span<const std::uint8_t> rows) {
        bytes.insert(bytes.end(), rows.begin(), rows.end());
    };
    if (m_LoadStrips && !m_LoadStrips(append)) bytes.clear();
    return bytes;
}

unsigned Texture::Handle() {
    if (!IsLoaded()) m_LoadStrips ? UploadStrips() : UploadWhole();
    return m_Handle;
}

void Texture::Create(int levels) {
    const bool isCoverage = m_Kind == Kind::Coverage;
    m_Driver = g_Driver;
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    SetParameters(isCoverage, repeats);
    glTexStorage2D(GL_TEXTURE_2D, levels, isCoverage ? GL_R8 : GL_RGBA8, m_Size.x, m_Size.y);
}

void Texture::UploadStrips() {
    Create(1);
    m_IsOpaque = m_LoadStrips([this](int top, std::span<const std::uint8_t> rows) {
        Send(m_Kind, 0, {0, top}, {m_Size.x, rows.size() / 4 / m_Size.x}, rows.data());
    });
    if (!m_IsOpaque) Log::Error("A picture of {} x {} pixels is damaged", m_Size.x, m_Size.y);
}

void Texture::UploadWhole() {
    const bool isCoverage = m_Kind == Kind::Coverage;
    auto bytes = ReadBytes();
    const std::size_t wanted = static_cast<std::size_t>(m_Size.x) * m_Size.y * (isCoverage ? 1 : 4);
    if (m_Load && bytes.size() != wanted) {
        Log::Error("A picture of {} x {} pixels has {} bytes and stays invisible", m_Size.x, m_Size.y, bytes.size());
        bytes.assign(wanted, 0);
    }
    m_IsOpaque = m_Load && !isCoverage && HasFullAlpha(bytes);
    const bool hasLevels = m_Load && !isCoverage && !m_IsOpaque;
    const int levels = hasLevels ? std::bit_width(static_cast<unsigned>(std::max(m_Size.x, m_Size.y))) : 1;
    Create(levels);
    if (m_Load) Send(m_Kind, 0, {0, 0}, m_Size, bytes.data());
    if (hasLevels) AddSmallerLevels(std::move(bytes), m_Size, levels);
}

int Texture::Changes() { return g_Changes; }
void Texture::MarkChange() { ++g_Changes; }

void Texture::Update(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes) {
    MarkChange();
    if (!IsLoaded()) return;
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    Send(m_Kind, 0, corner, size, bytes);
}
