#include "engine/stage/texture.h"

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

// Half as wide and high, each pixel the mean of four.
std::vector<std::uint8_t> Halve(const std::vector<std::uint8_t>& rgba, glm::ivec2& size) {
    const glm::ivec2 half = glm::max(size / 2, glm::ivec2(1)), step(size.x > 1 ? 4 : 0, size.y > 1 ? size.x * 4 : 0);
    std::vector<std::uint8_t> result(static_cast<std::size_t>(half.x) * half.y * 4);
    std::uint8_t* to = result.data();
    for (int y = 0; y < half.y; ++y) {
        const std::uint8_t* from = rgba.data() + static_cast<std::size_t>(y) * 2 * size.x * 4;
        for (int x = 0; x < half.x; ++x, from += 8)
            for (int channel = 0; channel < 4; ++channel) {
                const std::uint8_t* corner = from + channel;
                *to++ = static_cast<std::uint8_t>(
                    (corner[0] + corner[step.x] + corner[step.y] + corner[step.x + step.y] + 2) / 4);
            }
    }
    size = half;
    return result;
}

// For icons and figures shown at less than their half size. Made here, since a software driver compiles a shader for it
// and takes a third of a second. Grounds do without: smaller levels cost such drivers time in every frame.
void AddSmallerLevels(std::vector<std::uint8_t> rgba, glm::ivec2 size) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    for (int level = 1; size != glm::ivec2(1); ++level) {
        rgba = Halve(rgba, size);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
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

unsigned Texture::Handle() {
    if (IsLoaded()) return m_Handle;
    const bool isCoverage = m_Kind == Kind::Coverage;
    auto bytes = m_Load ? m_Load() : std::vector<std::uint8_t>();
    const std::size_t wanted = static_cast<std::size_t>(m_Size.x) * m_Size.y * (isCoverage ? 1 : 4);
    if (m_Load && bytes.size() != wanted) {
        Log::Error("A picture of {} x {} pixels has {} bytes and stays invisible", m_Size.x, m_Size.y, bytes.size());
        bytes.assign(wanted, 0);
    }
    m_IsOpaque = m_Load && !isCoverage && HasFullAlpha(bytes);
    m_Driver = g_Driver;
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    SetParameters(isCoverage, repeats);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, isCoverage ? GL_R8 : GL_RGBA8, m_Size.x, m_Size.y, 0, isCoverage ? GL_RED : GL_RGBA,
                 GL_UNSIGNED_BYTE, m_Load ? bytes.data() : nullptr);
    if (!isCoverage && m_Load && !m_IsOpaque) AddSmallerLevels(std::move(bytes), m_Size);
    return m_Handle;
}

int Texture::Changes() { return g_Changes; }
void Texture::MarkChange() { ++g_Changes; }

void Texture::Update(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes) {
    MarkChange();
    if (!IsLoaded()) return;
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, corner.x, corner.y, size.x, size.y, m_Kind == Kind::Coverage ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, bytes);
}
