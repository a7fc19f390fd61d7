#pragma once

#include <string>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/game/global_define.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/KeyTextLabel.h"
#include "ui/animation/ui_animation.h"
#include "ui/bars/key_icon_label.h"

// A slot of the key guide: one or two icons and a caption, one after another.
class KeyAnnounceButton final : public Component {
public:
    void SetInfo(SpritePtr first, SpritePtr second, const qLanguageText& caption, const Color& color);
    void SetColor(const Color& color);
    void Hide(bool flag);
    void SetAnchorLeft(bool flag);  // of its bar; else the right edge
    float GetImageWidth() const;
    float GetTextWidth() const;
    float GetDrawSize() const;
    void SetPositionX(float pos_x);

    void Fields(auto& f) {
        f("image1Object", image1Object);
        f("image2Object", image2Object);
        f("textObject", textObject);
    }

private:
    Ref<Image> image1Object, image2Object;
    Ref<Label> textObject;
};

// The bar along the bottom of town and menu screens: a line of help, and the keys that can be used.
class KeyAnnounceButtonManager final : public SingletonComponent<KeyAnnounceButtonManager> {
public:
    void SetTextMessage(SystemStringLabel message_label);
    void SetTextMessage(std::string jp, std::string en);

    void ShowMessage(SystemStringLabel message_label);  // the bar with this line and no keys

    // A new set of keys: InitInfo, AddInfo for each, StartInfo.
    void InitInfo(bool bg_image, bool anchor_left);
    void AddInfo(KeyIconLabel icon, KeyTextLabel message);
    void AddInfo(KeyIconLabel icon, const qLanguageText& languageText);
    void StartInfo();  // shows the bar when there is something to show

    void SetColor(int id, const Color& color);
    void SetColor(KeyTextLabel label, const Color& color);
    void EndKeyButton();  // hides the bar if it is shown
    bool isAnimation() const { return uiAnimation.isAnimation(); }
    void AllHide();

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("keyButtonSlots", keyButtonSlots);
        f("textMessage", textMessage);
        f("imageObject", imageObject);
    }

    UIAnimationController uiAnimation;  // screens play its clips

private:
    void Arrange();

    std::vector<Ref<KeyAnnounceButton>> keyButtonSlots;
    Ref<Label> textMessage;
    Ref<Image> imageObject;

    std::vector<KeyTextLabel> m_KeyTextLabels;  // of each slot
    int m_SelectPos = 0;                        // the next free slot
    Language m_Language = Language::JP;         // in which the slots were placed
    bool m_AnchorLeft = true;
};
