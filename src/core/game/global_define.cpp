#include "core/game/global_define.h"

#include <utility>

#include "core/game/global_param.h"
#include "core/packages/sprite_changer.h"
#include "data/excel.h"
#include "engine/base/text/language.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/FontParam.h"
#include "tables/FontParamLabel.h"
#include "tables/SystemString.h"

void GlobalDefine::LabelSetText(Label* label, SystemStringLabel text, std::string add_text) {
    if (label) LabelSetText(label, Excel::I()->GetData(text).text, std::move(add_text));
}

void GlobalDefine::LabelSetText(Label* label, const qLanguageText& text, std::string add_text) {
    LabelSetText(label, text.ja, text.en, std::move(add_text));
}

void GlobalDefine::LabelSetText(Label* label, std::string jp_text, std::string en_text, std::string add_text) {
    if (label) label->SetTexts(std::move(jp_text), std::move(en_text), std::move(add_text));
}

void GlobalDefine::SetSpriteChange(SpriteChanger* changer, int jp, int en) {
    if (!changer) return;
    GlobalParam::laungageClass entry;
    entry.sprite = changer;
    entry.jp_no = jp;
    entry.en_no = en;
    entry.Show();
    if (GlobalParam::IsActive(false)) GlobalParam::I()->AddLaungage(std::move(entry));
}

void GlobalDefine::SetLaunguageImage(Image* image, SpritePtr jp, SpritePtr en) {
    if (!image) return;
    GlobalParam::laungageClass entry;
    entry.image = image;
    entry.jp_sprite = std::move(jp);
    entry.en_sprite = std::move(en);
    entry.Show();
    if (GlobalParam::IsActive(false)) GlobalParam::I()->AddLaungage(std::move(entry));
}

Color GlobalDefine::GetColor(FontParamLabel font_param) {
    const auto& row = Excel::I()->GetData(font_param);
    return FromBytes(row.ColorR, row.ColorG, row.ColorB);
}
Color GlobalDefine::FCOLOR_DEFAULT() { return GetColor(FontParamLabel::FONT_RD18_DEFAULT); }
Color GlobalDefine::FCOLOR_LABEL() { return GetColor(FontParamLabel::FONT_RD18_LABEL); }
Color GlobalDefine::FCOLOR_GRAY() { return GetColor(FontParamLabel::FONT_RD18_GRAY); }
Color GlobalDefine::FCOLOR_RED() { return GetColor(FontParamLabel::FONT_RD18_RED); }
Color GlobalDefine::FCOLOR_BLUE() { return GetColor(FontParamLabel::FONT_RD18_BLUE); }
Color GlobalDefine::FCOLOR_WHITE() { return GetColor(FontParamLabel::FONT_RD18_WHITE); }
