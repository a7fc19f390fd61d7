#include "engine/stage/texture.h"

#include <epoxy/gl.h>

#include "engine/base/log.h"

namespace {

int g_Driver = 1, g_Changes = 0;

bool HasFullAlpha(const std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 3; i < rgba.size(); i += 4)
        if (rgba[i] != 255) return false;
    return true;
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
    if (!isCoverage && m_Load && !m_IsOpaque) {
        // For icons and figures shown at less than their half size. Grounds do without: it costs software drivers time.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
        glGenerateMipmap(GL_TEXTURE_2D);
    }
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
