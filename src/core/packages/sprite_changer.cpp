#include "core/packages/sprite_changer.h"

#include "engine/base/at.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/image.h"

void SpriteChanger::ChangeSprite(int no, bool native_size) {
    GetObject().SetActive(true);
    ChangeSpriteDebug(no);
    auto* image = GetComponent<Image>();
    if (image && native_size) image->SetNativeSize();
}

void SpriteChanger::ChangeSpriteDebug(int no) {
    const SpritePtr& picture = At(spriteList, no);
    if (auto* view = GetComponent<SpriteView>()) view->SetSprite(picture);
    m_SpriteNo = no;
}

void SpriteChanger::SetEnable(bool flag) { GetObject().SetActive(flag); }
bool SpriteChanger::GetEnable() const { return GetObject().IsActive(); }

void SpriteChanger::SetSpriteEnable(bool flag) {
    if (auto* image = GetComponent<Image>()) image->SetEnabled(flag);
}

void SpriteChanger::SetColor(const Color& color) {
    if (auto* image = GetComponent<Image>()) image->color = color;
}

void StarIconController::SetParam(int max_num, int start_param) {
    for (int i = 0; i < static_cast<int>(spriteList.size()); ++i) {
        if (i < max_num)
            spriteList[i]->ChangeSprite(i < start_param);
        else
            spriteList[i]->SetEnable(false);
    }
}
