#pragma once

#include <map>
#include <memory>
#include <string>

#include "data/excel.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/package.h"
#include "engine/stage/render/assets.h"

// Templates, scenes, pictures and tables of the project's folder, without the game that runs them: templates come
// straight from content/, so that a change shows at once.
class LooseContent {
public:
    explicit LooseContent(World& world);
    ~LooseContent();

private:
    void Read(const std::string& file);

    std::map<std::string, SheetPtr, std::less<>> m_Sheets;
    std::map<std::string, std::string, std::less<>> m_Pictures;  // the package of each that is in no sheet
    std::unique_ptr<Package> m_Data;
    ExcelDBController m_Tables;
};
