#pragma once

#include "engine/stage/assets.h"
#include "media/picture.h"
#include "pack.h"

#include <string>
#include <vector>

#include <glm/vec4.hpp>

// Lays pictures side by side on pages and writes them as a sheet.
class SheetMaker {
public:
    SheetMaker(std::string name, int quality) : m_Name(std::move(name)), m_Quality(quality) {}  // 100: without loss

    // Its number on the sheet. Density: pixels a canvas unit. Border: of a nine-slice frame, in units.
    int Add(const std::string& name, const Picture& picture, float density, glm::vec4 border = glm::vec4(0));
    void AddState(SheetFile::State state) { m_File.states.push_back(std::move(state)); }

    Pack::Assets Finish();

private:
    void PlaceAll();
    Picture DrawPage(int page, glm::ivec2 size) const;

    std::string m_Name;
    int m_Quality;
    SheetFile m_File;
    std::vector<Picture> m_Pictures;  // one a piece, trimmed
};
