#pragma once

#include <glm/vec4.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/stage/render/assets.h"
#include "media/figure.h"
#include "media/picture.h"
#include "pack.h"

// Packs pictures into atlas textures and writes them as a sheet.
class SheetMaker {
public:
    // A quality of 100 is lossless. The side of an atlas, in pixels, grows where a picture needs it.
    SheetMaker(std::string name, int quality, int page = 1024)
        : m_Name(std::move(name)), m_Quality(quality), m_PageSide(page) {}

    // Density: pixels a canvas unit. Border: of a nine-slice frame, in units. Equal pictures share their place.
    void Add(const std::string& name, const Picture& picture, float density, glm::vec4 border = glm::vec4(0));
    void AddState(const Motion& motion, const std::vector<Picture>& pictures, float density);  // of a figure
    Pack::Assets Finish();

private:
    struct Placed {
        Picture picture;
        int page = 0;
        glm::ivec2 corner{0};
    };

    std::size_t IndexOf(const Picture& picture);
    void PlaceAll();
    std::string DrawPage(int page) const;

    std::string m_Name;
    int m_Quality, m_PageSide;
    SheetFile m_File;
    std::vector<std::size_t> m_PictureOf;  // of each piece
    std::vector<Placed> m_Pictures;
    std::map<std::string, std::size_t> m_Known;  // by their pixels
};
