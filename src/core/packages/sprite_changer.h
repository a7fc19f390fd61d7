#pragma once

#include <vector>

#include "engine/base/objects/component.h"
#include "engine/stage/render/color.h"
#include "engine/stage/render/sprite.h"

// Shows one of several numbered sprites on the image or map figure of its object.
class SpriteChanger final : public Component {
public:
    void ChangeSprite(int no, bool native_size = false);  // switches its object on
    void ChangeSpriteDebug(int no);                       // leaves its object as it is
    int GetSpriteNo() const { return m_SpriteNo; }

    void SetEnable(bool flag);  // its object
    bool GetEnable() const;
    void SetSpriteEnable(bool flag);  // the image alone
    void SetColor(const Color& color);

    void Fields(auto& f) { f("spriteList", spriteList); }

private:
    std::vector<SpritePtr> spriteList;
    int m_SpriteNo = 0;
};

// A row of stars, of which the first ones are lit.
class StarIconController final : public Component {
public:
    void SetParam(int max_num, int start_param);

    void Fields(auto& f) { f("spriteList", spriteList); }

private:
    std::vector<Ref<SpriteChanger>> spriteList;  // frame 0 dark, 1 lit
};
