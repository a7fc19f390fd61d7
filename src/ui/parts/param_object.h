#pragma once

#include <string_view>
#include <vector>

#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "state/constants.h"
#include "tables/all_tables.h"
#include "ui/animation/ui_animation.h"

// A panel whose parts are addressed by number. A number without a part does nothing.
class ParamObject final : public Component {
public:
    void SetText(int no, int value);
    void SetText(int no, int value, const Color& color);
    void SetText(int no, SystemStringLabel label);
    void SetText(int no, SystemStringLabel label, const Color& color);
    void SetTextEnable(int no, bool enable);
    void SetImageEnable(int no, bool enable);
    void SetIcon(int no, std::string_view file_name);  // empty: no picture

    void SetCallback(GlobalDefine::CallbackDefault callback);
    void SetCallback(GlobalDefine::CallbackSelectID callback, int callback_no);
    void OnSelect();  // for a button of the panel

    void Fields(auto& f) {
        f("textObject", textObject, Optional);
        f("imageObject", imageObject, Optional);
        f("spriteChangerObject", spriteChangerObject, Optional);
        f("buttonObject", buttonObject, Optional);
        f("uiAnimationObject", uiAnimationObject, Optional);
    }
    static void Handlers(auto& h) { h("OnSelect", &ParamObject::OnSelect); }

    std::vector<Ref<Label>> textObject;
    std::vector<Ref<Image>> imageObject;
    std::vector<Ref<SpriteChanger>> spriteChangerObject;
    std::vector<Ref<Button>> buttonObject;
    std::vector<Ref<UIAnimation>> uiAnimationObject;

private:
    GlobalDefine::CallbackDefault m_CallbackDefault;
    GlobalDefine::CallbackSelectID m_CallbackSelectID;
    int m_CallbackNo = -1;
};
