#include "ui/parts/param_object.h"

#include "core/game/global_define.h"
#include "core/game/global_param.h"

namespace {

template <class Part>
Part* Find(const std::vector<Ref<Part>>& parts, int no) {
    return no >= 0 && no < static_cast<int>(parts.size()) ? parts[static_cast<std::size_t>(no)].Get() : nullptr;
}

void Tint(Label* text, const Color& color) {
    if (text) text->color = color;
}

}  // namespace

void ParamObject::SetText(int no, int value) {
    if (Label* text = Find(textObject, no)) text->SetNumber(value);
}

void ParamObject::SetText(int no, int value, const Color& color) {
    SetText(no, value);
    Tint(Find(textObject, no), color);
}

void ParamObject::SetText(int no, SystemStringLabel label) { GlobalDefine::LabelSetText(Find(textObject, no), label); }

void ParamObject::SetText(int no, SystemStringLabel label, const Color& color) {
    SetText(no, label);
    Tint(Find(textObject, no), color);
}

void ParamObject::SetTextEnable(int no, bool enable) {
    if (Label* text = Find(textObject, no)) text->SetEnabled(enable);
}

void ParamObject::SetImageEnable(int no, bool enable) {
    if (Image* image = Find(imageObject, no)) image->SetEnabled(enable);
}

void ParamObject::SetIcon(int no, std::string_view file_name) {
    SetImageEnable(no, !file_name.empty());
    Image* image = Find(imageObject, no);
    if (image && !file_name.empty()) image->SetSprite(GlobalParam::I()->GetSystemAtlas01(file_name));
}

void ParamObject::SetCallback(GlobalDefine::CallbackDefault callback) {
    m_CallbackDefault = std::move(callback);
    m_CallbackSelectID = nullptr;
    m_CallbackNo = -1;
}

void ParamObject::SetCallback(GlobalDefine::CallbackSelectID callback, int callback_no) {
    m_CallbackDefault = nullptr;
    m_CallbackSelectID = std::move(callback);
    m_CallbackNo = callback_no;
}

void ParamObject::OnSelect() {
    m_CallbackDefault();
    m_CallbackSelectID(m_CallbackNo);
}
