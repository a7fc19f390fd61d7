#include "engine/stage/render/target.h"

#include <algorithm>
#include <epoxy/gl.h>
#include <glm/common.hpp>

#include "engine/base/text/log.h"
#include "engine/stage/render/texture.h"

Target::Target(glm::ivec2 size, bool hasDepth)
    : m_Size(glm::max(size, glm::ivec2(1))), m_Page(std::make_shared<Texture>(m_Size, Texture::Kind::Color, nullptr)) {
    glGenFramebuffers(1, &m_Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Page->Handle(), 0);
    if (hasDepth) {
        glGenRenderbuffers(1, &m_Depth);
        glBindRenderbuffer(GL_RENDERBUFFER, m_Depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, m_Size.x, m_Size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_Depth);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("No picture of {} x {} pixels can be drawn into", m_Size.x, m_Size.y);
    UseWindow();
}

Target::~Target() {
    glDeleteFramebuffers(1, &m_Frame);
    glDeleteRenderbuffers(1, &m_Depth);
}

SpritePtr Target::Picture() const {
    Sprite picture;
    picture.page = m_Page;
    picture.size = m_Size;
    picture.uvMin = {0, 1};  // drivers draw from the bottom up
    picture.uvMax = {1, 0};
    return std::make_shared<const Sprite>(std::move(picture));
}

void Target::Use() const {
    Texture::MarkChange();
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
}
void Target::UseWindow() { glBindFramebuffer(GL_FRAMEBUFFER, 0); }

void Target::CopyToWindow(glm::ivec2 size) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, m_Size.x, m_Size.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    UseWindow();
}

std::vector<std::uint8_t> Target::Read() const {
    const std::size_t row = static_cast<std::size_t>(m_Size.x) * 4;
    std::vector<std::uint8_t> bytes(row * m_Size.y);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, m_Size.x, m_Size.y, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    UseWindow();
    for (int top = 0, bottom = m_Size.y - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&bytes[top * row], &bytes[top * row] + row, &bytes[bottom * row]);
    return bytes;
}
