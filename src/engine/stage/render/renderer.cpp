#include "engine/stage/render/renderer.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <epoxy/gl.h>
#include <glm/common.hpp>
#include <string>
#include <utility>

#include "engine/base/text/log.h"
#include "engine/stage/render/texture.h"

namespace {

constexpr auto vertexSource = R"(
uniform vec2 toClip;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec2 outline;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 cover;
out vec2 pageAt;
out vec2 outlineAt;
out vec4 tint;
out vec4 added;
void main() {
    pageAt = uv;
    outlineAt = outline;
    tint = color;
    added = cover;
    gl_Position = vec4(position * toClip, 0.0, 1.0);
}
)";

constexpr auto pixelSource = R"(
uniform sampler2D page;
uniform sampler2D outlinePage;
in vec2 pageAt;
in vec2 outlineAt;
in vec4 tint;
in vec4 added;
out vec4 pixel;
void main() {
#ifdef PICTURE
    vec4 picture = texture(page, pageAt);
    pixel = picture * tint;
#ifdef COVERED
    pixel.rgb += added.rgb * picture.a;
#endif
#else
    pixel = tint;
#endif
#ifdef OUTLINED
    pixel *= texture(outlinePage, outlineAt).a;
#endif
}
)";

unsigned Compile(GLenum kind, const std::string& source) {
    const char* start = source.c_str();
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        std::array<char, 1000> reason{};
        glGetShaderInfoLog(shader, reason.size(), nullptr, reason.data());
        Log::Error("The graphics driver refuses a shader: {}", reason.data());
    }
    return shader;
}

// OpenGL takes an offset into a buffer in the form of a pointer.
const void* InBuffer(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);  // NOLINT(performance-no-int-to-ptr)
}

void DrawTriangles(std::size_t from, std::size_t to) {
    if (from == to) return;
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(to - from), GL_UNSIGNED_INT,
                   InBuffer(from * sizeof(std::uint32_t)));
}

// Confines the drawing to a part of the target, and restores what was set before.
class Clip {
public:
    Clip() : m_WasOn(glIsEnabled(GL_SCISSOR_TEST)) { glGetIntegerv(GL_SCISSOR_BOX, m_Before.data()); }
    ~Clip() {
        if (!m_WasOn) glDisable(GL_SCISSOR_TEST);
        glScissor(m_Before[0], m_Before[1], m_Before[2], m_Before[3]);
    }
    Clip(const Clip&) = delete;
    Clip& operator=(const Clip&) = delete;

    void Set(glm::ivec2 corner, glm::ivec2 size) const {
        glEnable(GL_SCISSOR_TEST);
        glScissor(corner.x, corner.y, size.x, size.y);
    }

private:
    bool m_WasOn;
    std::array<GLint, 4> m_Before{};
};

void SetAttribute(unsigned index, int count, GLenum type, std::size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Painter::Vertex), InBuffer(offset));
}

}  // namespace

Renderer::Program Renderer::Build(unsigned features) {
    std::string head = "#version 300 es\nprecision highp float;\n";
    if (features & Picture) head += "#define PICTURE\n";
    if (features & Covered) head += "#define COVERED\n";
    if (features & Outlined) head += "#define OUTLINED\n";
    Program program;
    program.handle = glCreateProgram();
    for (const auto& [kind, source] :
         {std::pair(GL_VERTEX_SHADER, vertexSource), std::pair(GL_FRAGMENT_SHADER, pixelSource)}) {
        const unsigned shader = Compile(kind, head + source);
        glAttachShader(program.handle, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program.handle);
    glUseProgram(program.handle);
    glUniform1i(glGetUniformLocation(program.handle, "page"), 0);
    glUniform1i(glGetUniformLocation(program.handle, "outlinePage"), 1);
    program.toClip = glGetUniformLocation(program.handle, "toClip");
    return program;
}

const Renderer::Program& Renderer::ProgramFor(const Painter::Batch& batch) {
    const unsigned features =
        (batch.page ? Picture : 0) | (batch.isCovered ? Covered : 0) | (batch.outline ? Outlined : 0);
    if (!m_Programs[features].handle) m_Programs[features] = Build(features);
    return m_Programs[features];
}

Renderer::Renderer() {
    using Vertex = Painter::Vertex;
    glGenVertexArrays(1, &m_Layout);
    glGenBuffers(1, &m_Vertices);
    glGenBuffers(1, &m_Indices);
    glBindVertexArray(m_Layout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Indices);
    SetAttribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    SetAttribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    SetAttribute(2, 2, GL_FLOAT, offsetof(Vertex, outline));
    SetAttribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    SetAttribute(4, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, cover));
    glBindVertexArray(0);
}

Renderer::~Renderer() {
    for (const Program& program : m_Programs) glDeleteProgram(program.handle);
    glDeleteVertexArrays(1, &m_Layout);
    for (const unsigned* buffer : {&m_Vertices, &m_Indices}) glDeleteBuffers(1, buffer);
}

// Uploading a texture binds it, so all are uploaded before the first batch is drawn.
void Renderer::Upload(const Painter& painter) {
    m_AllTextures.clear();
    for (const auto& batch : painter.Batches())
        for (Texture* page : {batch.page, batch.outline})
            if (page) m_AllTextures.push_back(page);
    Texture::Prepare(m_AllTextures);

    m_AllIndices.clear();
    for (const auto& batch : painter.Batches())
        m_AllIndices.insert(m_AllIndices.end(), batch.indices.begin(), batch.indices.end());
    const auto vertices = painter.Vertices();
    glBindVertexArray(m_Layout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_AllIndices.size() * sizeof(std::uint32_t)),
                 m_AllIndices.data(), GL_STREAM_DRAW);
}

void Renderer::Draw(const Painter& painter, glm::ivec2 size, std::span<const Rect> areas) {
    // A software driver holds the last frame's textures, deleted ones too, until the next frame begins. Clearing first
    // lets it free one map's ground before the next is uploaded.
    glClearColor(0, 0, 0, 1);
    if (areas.empty()) glClear(GL_COLOR_BUFFER_BIT);
    Upload(painter);

    glViewport(0, 0, size.x, size.y);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    const glm::vec2 toClip = 2 * painter.PixelsPerUnit() / glm::vec2(size);
    if (areas.empty()) DrawBatches(painter, toClip, {glm::vec2(-1e9f), glm::vec2(1e9f)});
    const Clip clip;
    for (const Rect& area : areas) {
        const glm::vec2 middle = glm::vec2(size) * 0.5f;
        const glm::vec2 min = glm::max(glm::floor(area.min * painter.PixelsPerUnit() + middle), 0.0f);
        const glm::vec2 max = glm::min(glm::ceil(area.max * painter.PixelsPerUnit() + middle), glm::vec2(size));
        clip.Set(glm::ivec2(min), glm::ivec2(max - min));
        glClear(GL_COLOR_BUFFER_BIT);
        DrawBatches(painter, toClip, area);
    }
    glBindVertexArray(0);
}

// Leaves out what does not reach into the area.
void Renderer::DrawBatches(const Painter& painter, glm::vec2 toClip, const Rect& area) {
    const auto isInside = [&area](const Rect& shape) { return !shape.Common(area).IsEmpty(); };
    std::size_t from = 0;
    for (const auto& batch : painter.Batches()) {
        const std::size_t to = from + batch.indices.size();
        if (std::ranges::none_of(batch.shapes, isInside)) {
            from = to;
            continue;
        }
        const Program& program = ProgramFor(batch);
        glUseProgram(program.handle);
        glUniform2f(program.toClip, toClip.x, toClip.y);
        if (batch.outline) {
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(GL_TEXTURE_2D, batch.outline->Handle());
        }
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, batch.page ? batch.page->Handle() : 0);
        if (from < painter.BackgroundIndices()) {  // a software driver then skips the clearing too
            glDisable(GL_BLEND);
            DrawTriangles(std::exchange(from, painter.BackgroundIndices()), painter.BackgroundIndices());
            glEnable(GL_BLEND);
        }
        if (batch.isOpaque) glDisable(GL_BLEND);
        DrawTriangles(std::exchange(from, to), to);
        if (batch.isOpaque) glEnable(GL_BLEND);
    }
}
