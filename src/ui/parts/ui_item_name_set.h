#pragma once

#include "core/game/global_define.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "rules/list_names.h"

// A line that names a thing: caption, icon, name, count, and marks for what is new and for a full bag. With book_check
// a thing that the player does not know yet shows a question mark and nothing else.
struct UIItemNameSet {
    void SetParam(SystemStringLabel type, ItemLabel label, bool book_check, int num, bool new_icon,
                  bool max_icon) const;
    void SetParam(SystemStringLabel type, EquipLabel label, bool book_check, int num, bool new_icon,
                  bool max_icon) const;
    void SetParam(SystemStringLabel type, PartsLabel label, bool book_check, int num, bool new_icon,
                  bool max_icon) const;
    void SetParam(SystemStringLabel type, RuneLabel label, bool book_check, int num, bool new_icon,
                  bool max_icon) const;
    void SetParam(SystemStringLabel type, SkillLabel label) const;
    void SetParam(SystemStringLabel type, EnemyLabel label) const;
    void SetParamJuwel(SystemStringLabel type, int num, bool max_icon) const;

    // What was gained, besides what the bag holds already.
    template <class Label>
    void SetGain(SystemStringLabel type, Label label, int num) const;

    void Fields(auto& f) {
        f("typeNameText", typeNameText);
        f("itemNameText", itemNameText);
        f("numText", numText);
        f("newIcon", newIcon);
        f("maxIcon", maxIcon);
        f("iconImage", iconImage);
    }

    Ref<Label> typeNameText, itemNameText, numText;
    Ref<Object> newIcon, maxIcon;
    Ref<Image> iconImage;

private:
    void Show(SystemStringLabel type, const ListName& name, int num, bool new_icon, bool max_icon) const;
};
