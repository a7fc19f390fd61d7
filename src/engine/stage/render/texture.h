#pragma once

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <vector>

// A page of pictures. It goes to the graphics driver when it is first drawn, and needs no window before.
class Texture {
public:
    enum class Kind { Color, Coverage };  // premultiplied RGBA, or one byte of alpha: letters

    // Bytes of all rows, the top one first. Asked for when the driver needs them, and not kept. None: the texture is
    // drawn into.
    using Load = std::function<std::vector<std::uint8_t>()>;

    Texture(glm::ivec2 size, Kind kind, Load load) : m_Size(size), m_Kind(kind), m_Load(std::move(load)) {}
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    glm::ivec2 Size() const { return m_Size; }
    bool repeats = false;  // goes on beyond its edges, for scrolling grounds; set before it is first drawn

    // Seen through nowhere, as far as is known: false before it was first drawn.
    bool IsOpaque() const { return m_IsOpaque; }

    // The driver's number for it; only while a window is open.
    unsigned Handle();
    // Runs the load function, for use without the driver. Empty if the picture is damaged.
    std::vector<std::uint8_t> ReadBytes() const { return m_Load ? m_Load() : std::vector<std::uint8_t>(); }
    // After a change of what the load function gives: sends the driver that part alone.
    void Update(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes);

    // Counts what changes a picture although the same shapes are drawn: new letters on a page, a target drawn into.
    static int Changes();
    static void MarkChange();

    // The driver has forgotten all textures, or does so now: they are loaded again when drawn again.
    static void DriverClosed();

private:
    bool IsLoaded() const;

    glm::ivec2 m_Size;
    Kind m_Kind;
    Load m_Load;
    bool m_IsOpaque = false;
    unsigned m_Handle = 0;
    int m_Driver = 0;  // the one that the handle is of, counted
};
