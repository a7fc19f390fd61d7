#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include <glm/vec2.hpp>

// A page of pictures, or a picture that is drawn into. It goes to the graphics driver when it is first drawn, and needs
// no window before.
class Texture {
public:
    enum class Kind { Color, Coverage };  // premultiplied RGBA, or one byte of alpha: letters

    // Bytes of all rows, the top one first. Asked for when the driver needs them, and not kept.
    using Load = std::function<std::vector<std::uint8_t>()>;

    Texture(glm::ivec2 size, Kind kind, Load load);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    glm::ivec2 Size() const { return m_Size; }
    bool repeats = false;  // beyond its edges it goes on: for scrolling grounds. Set it before the first drawing

    // Only while a window is open, or a renderer without one.
    unsigned Handle();  // of the driver
    void Write(glm::ivec2 corner, glm::ivec2 size, const std::uint8_t* bytes);

private:
    glm::ivec2 m_Size;
    Kind m_Kind;
    Load m_Load;
    unsigned m_Handle = 0;
};
