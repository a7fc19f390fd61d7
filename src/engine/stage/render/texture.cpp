#include "engine/stage/render/texture.h"

#include <algorithm>
#include <cstring>
#include <epoxy/gl.h>
#include <glm/common.hpp>
#include <utility>

#include "engine/base/on_all_cores.h"
#include "engine/base/text/log.h"
#include "engine/stage/render/heap.h"

namespace {

using Bytes = std::vector<std::uint8_t>;

int g_Changes = 0;
long g_Frame = 0;
std::vector<std::weak_ptr<Texture>> g_Preloads;

std::vector<Texture*>& Uploaded() {
    static auto& textures = *new std::vector<Texture*>;  // outlives the textures in static objects
    return textures;
}

bool HasFullAlpha(const Bytes& rgba) {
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

glm::ivec2 Half(glm::ivec2 size) { return glm::max(size / 2, glm::ivec2(1)); }

// The next smaller level. Made here, since a software driver compiles a shader for it and takes a third of a second.
Bytes Halved(std::span<const std::uint8_t> rgba, glm::ivec2 size) {
    const glm::ivec2 half = Half(size), step(size.x > 1 ? 4 : 0, size.y > 1 ? size.x * 4 : 0);
    Bytes smaller(static_cast<std::size_t>(half.x) * half.y * 4);
    std::uint8_t* to = smaller.data();
    for (int y = 0; y < half.y; ++y) {
        const std::uint8_t* from = rgba.data() + static_cast<std::size_t>(y) * 2 * size.x * 4;
        for (int x = 0; x < half.x; ++x, from += 8, to += 4) {
            const std::uint32_t mean = Mean(from, step);
            std::memcpy(to, &mean, sizeof mean);
        }
    }
    return smaller;
}

void Send(Texture::Kind kind, int level, glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, level, corner.x, corner.y, size.x, size.y,
                    kind == Texture::Kind::Coverage ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, bytes);
}

void SetParameters(bool isCoverage, bool repeats, bool hasLevels) {
    const GLint wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasLevels ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    if (!isCoverage) return;
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);  // reads as premultiplied white
}

}  // namespace

struct Texture::Decoded {
    std::vector<Bytes> levels;  // from the full size down; none if the picture is damaged
    bool isOpaque = false;
};

void Texture::DriverClosed() {
    for (Texture* texture : std::exchange(Uploaded(), {})) texture->m_Handle = 0;
}

Texture::~Texture() {
    MarkChange();  // another one may take its address
    Unload();
}

void Texture::Unload() {
    if (!m_Handle) return;
    glDeleteTextures(1, &m_Handle);
    m_Handle = 0;
    std::erase(Uploaded(), this);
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

std::size_t Texture::BytesOf(glm::ivec2 size) const {
    return static_cast<std::size_t>(size.x) * size.y * (m_Kind == Kind::Coverage ? 1 : 4);
}

std::size_t Texture::UploadedBytes() {
    std::size_t bytes = 0;
    for (const Texture* texture : Uploaded()) bytes += texture->m_Bytes;
    return bytes;
}

// Keeps the most recently drawn textures that fit. What was drawn into cannot be loaded again, and a picture in strips
// would take too long: both stay.
void Texture::MakeRoom(std::size_t bytes) {
    auto byRecency = Uploaded();
    std::erase_if(byRecency, [](const Texture* texture) { return !texture->m_Load; });
    std::ranges::sort(byRecency, std::greater(), &Texture::m_LastFrame);
    for (Texture* texture : byRecency) {
        bytes += texture->m_Bytes;
        if (bytes > budget && texture->m_LastFrame != g_Frame) texture->Unload();
    }
}

void Texture::Preload(std::vector<std::weak_ptr<Texture>> textures) {
    g_Preloads = std::move(textures);
    MarkChange();  // or a screen at rest would have no next frame
}

void Texture::Prepare(std::span<Texture* const> textures) {
    ++g_Frame;
    std::vector<Texture*> whole, inStrips;
    const auto use = [&](Texture* texture) {
        if (std::exchange(texture->m_LastFrame, g_Frame) != g_Frame && !texture->m_Handle)
            (texture->m_LoadStrips ? inStrips : whole).push_back(texture);
    };
    std::ranges::for_each(textures, use);
    for (const auto& preload : std::exchange(g_Preloads, {}))
        if (const auto texture = preload.lock()) use(texture.get());

    constexpr std::size_t atOnce = 4;  // each is in memory twice meanwhile
    for (std::size_t first = 0; first < whole.size(); first += atOnce)
        UploadAll(std::span(whole).subspan(first, std::min(atOnce, whole.size() - first)));
    for (Texture* texture : inStrips) texture->UploadStrips();
}

void Texture::UploadAll(std::span<Texture* const> textures) {
    std::size_t bytes = 0;
    for (const Texture* texture : textures) bytes += texture->BytesOf(texture->m_Size);
    MakeRoom(bytes);
    std::vector<Decoded> decoded(textures.size());
    ForEachOnAllCores(textures.size(), [&](std::size_t i) { decoded[i] = textures[i]->Decode(); });
    for (std::size_t i = 0; i < textures.size(); ++i) textures[i]->Upload(std::move(decoded[i]));
}

unsigned Texture::Handle() {
    if (!m_Handle) m_LoadStrips ? UploadStrips() : Upload(Decode());
    return m_Handle;
}

void Texture::Create(int levels, glm::ivec2 size) {
    const bool isCoverage = m_Kind == Kind::Coverage;
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    SetParameters(isCoverage, repeats, levels > 1);
    glTexStorage2D(GL_TEXTURE_2D, levels, isCoverage ? GL_R8 : GL_RGBA8, size.x, size.y);
    m_Bytes = levels > 1 ? BytesOf(size) / 3 * 4 : BytesOf(size);
    Uploaded().push_back(this);
}

void Texture::UploadStrips() {
    ReturnHeapGaps();  // memory use peaks here
    // Some small computers allow 4096 pixels, and the ground of large maps has more.
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    const bool isHalved = std::max(m_Size.x, m_Size.y) > largest;
    Create(1, isHalved ? Half(m_Size) : m_Size);
    m_IsOpaque = m_LoadStrips([&](int top, std::span<const std::uint8_t> rows) {
        const glm::ivec2 size(m_Size.x, rows.size() / 4 / m_Size.x);
        if (isHalved)
            Send(m_Kind, 0, {0, top / 2}, Half(size), Halved(rows, size).data());
        else
            Send(m_Kind, 0, {0, top}, size, rows.data());
    });
    if (!m_IsOpaque) Log::Error("A picture of {} x {} pixels is damaged", m_Size.x, m_Size.y);
}

// Only pictures with transparency get smaller levels: icons and figures are shown at less than half their size.
// Backgrounds do without, since the levels cost a software driver time in every frame.
Texture::Decoded Texture::Decode() const {
    Bytes bytes = ReadBytes();
    if (bytes.size() != BytesOf(m_Size)) return {};
    Decoded decoded{.isOpaque = m_Kind == Kind::Color && HasFullAlpha(bytes)};
    decoded.levels.push_back(std::move(bytes));
    if (m_Kind == Kind::Color && !decoded.isOpaque)
        for (glm::ivec2 size = m_Size; size != glm::ivec2(1); size = Half(size))
            decoded.levels.push_back(Halved(decoded.levels.back(), size));
    return decoded;
}

void Texture::Upload(Decoded decoded) {
    if (m_Load && decoded.levels.empty()) {
        Log::Error("A picture of {} x {} pixels is damaged and stays invisible", m_Size.x, m_Size.y);
        decoded.levels.emplace_back(BytesOf(m_Size));
    }
    m_IsOpaque = decoded.isOpaque;
    const int levels = static_cast<int>(decoded.levels.size());
    Create(std::max(levels, 1), m_Size);
    glm::ivec2 size = m_Size;
    for (int level = 0; level < levels; ++level, size = Half(size))
        Send(m_Kind, level, {0, 0}, size, decoded.levels[level].data());
}

int Texture::Changes() { return g_Changes; }
void Texture::MarkChange() { ++g_Changes; }

void Texture::Update(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes) {
    MarkChange();
    if (!m_Handle) return;
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    Send(m_Kind, 0, corner, size, bytes);
}
