#pragma once

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <span>
#include <vector>

// A texture. It is uploaded when it is first drawn, and needs no window before that.
class Texture {
public:
    enum class Kind { Color, Coverage };  // premultiplied RGBA, or one byte of alpha for glyphs

    // Bytes of all rows, the top one first. Called at upload time; the result is not kept. None: the texture is
    // drawn into.
    using Load = std::function<std::vector<std::uint8_t>()>;

    Texture(glm::ivec2 size, Kind kind, Load load) : m_Size(size), m_Kind(kind), m_Load(std::move(load)) {}
    // A large opaque picture that arrives in strips of whole rows, each uploaded at once: no copy of all of it is made.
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

    // The OpenGL name; valid only while a window is open.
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
    bool IsLoaded() const;
    void Create(int levels);
    void UploadWhole();
    void UploadStrips();

    glm::ivec2 m_Size;
    Kind m_Kind;
    Load m_Load;
    LoadStrips m_LoadStrips;
    bool m_IsOpaque = false;
    unsigned m_Handle = 0;
    int m_Driver = 0;  // the one that the handle is of, counted
};
