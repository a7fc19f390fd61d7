#pragma once

#include "data/excel.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/text_values.h"
#include "rig/every_picture.h"
#include "tables/FontParam.h"
#include "tables/FontParamLabel.h"
#include "tables/SystemString.h"
#include "ui/install.h"

// The game's own templates. Every text says its label's name, in English in brackets.
struct UiContent {
    UiContent(World& world, ExcelDBController& tables) {
        InstallUi();
        for (const auto& file : FilesIn("content/ui", ".xml")) world.templates.LoadFile(file);
        auto& texts = tables.SystemStringDataObject.ListArray;
        const auto names = EnumNames(SystemStringLabel{});
        texts.resize(names.size());
        for (std::size_t i = 1; i < texts.size(); ++i) {
            const std::string name(names[i]);
            texts[i].text = {name, "[" + name + "]"};
        }
        tables.FontParamDataObject.ListArray.resize(FontParamLabel::Num);
    }

    EveryPicture pictures;
};
