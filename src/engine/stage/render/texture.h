#pragma once

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <vector>

// A texture. It is uploaded when it is first drawn, and needs no window before that. All uploaded textures share a
// memory budget: those that were not drawn for longest make room, and are uploaded again when they are next drawn.
class Texture {
public:
    enum class Kind { Color, Coverage };  // premultiplied RGBA, or one byte of alpha for glyphs

    // Bytes of all rows, the top one first. Called for each upload, on any thread while the main one waits. None: the
    // texture is drawn into.
    using Load = std::function<std::vector<std::uint8_t>()>;

    Texture(glm::ivec2 size, Kind kind, Load load) : m_Size(size), m_Kind(kind), m_Load(std::move(load)) {}
    // A large opaque picture that arrives in strips of whole rows, each uploaded at once: no copy of all of it is made.
    // If the driver has no texture of its size, it is stored at half of it: the number of rows in a strip must be even.
    // The function returns false if the picture is damaged.
    using TakeRows = std::function<void(int top, std::span<const std::uint8_t> rgba)>;
    using LoadStrips = std::function<bool(const TakeRows& take)>;
    Texture(glm::ivec2 size, LoadStrips load) : m_Size(size), m_Kind(Kind::Color), m_LoadStrips(std::move(load)) {}

    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    glm::ivec2 Size() const { return m_Size; }
    bool repeats = false;  // wraps around its edges, for scrolling surfaces; set before it is first drawn

    // Whether it is known to have no transparent pixel; false until it has been drawn.
    bool IsOpaque() const { return m_IsOpaque; }

    // In bytes. A frame that needs more gets more, and a picture in strips does not count.
    static constexpr std::size_t budget = 72 << 20;
    static std::size_t UploadedBytes();
    // Makes the textures of one frame ready to draw. Those that must be uploaded are decoded in parallel.
    static void Prepare(std::span<Texture* const> textures);
    // Adds these to the next frame's, although it does not show them. For a dark screen, where a pause is not seen.
    static void Preload(std::vector<std::weak_ptr<Texture>> textures);

    // The OpenGL name; valid until the next Prepare that does not list it.
    unsigned Handle();
    // Runs the load function, for use without the driver. Empty if the picture is damaged.
    std::vector<std::uint8_t> ReadBytes() const;
    // Uploads one region again, after the load function's result has changed there.
    void Update(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes);

    // Counts what changes a picture although the same shapes are drawn: new glyphs in an atlas, a target drawn into.
    static int Changes();
    static void MarkChange();

    // Call when the graphics context is destroyed: textures are uploaded again when they are next drawn.
    static void DriverClosed();

private:
    struct Decoded;

    static void MakeRoom(std::size_t bytes);
    static void UploadAll(std::span<Texture* const> textures);
    std::size_t BytesOf(glm::ivec2 size) const;  // without smaller levels
    Decoded Decode() const;
    void Create(int levels, glm::ivec2 size);
    void Upload(Decoded decoded);
    void UploadStrips();
    void Unload();

    glm::ivec2 m_Size;
    Kind m_Kind;
    Load m_Load;
    LoadStrips m_LoadStrips;
    bool m_IsOpaque = false;
    unsigned m_Handle = 0;    // 0 while it is not uploaded
    std::size_t m_Bytes = 0;  // that the driver holds for it
    long m_LastFrame = 0;     // the last one that drew it
};
