/*
 * Declares a tab that reports its id when tapped. Initialize gives it a text, a callback and an
 * id, while the sprite for the chosen state is set separately through SetSprite.
 */
#pragma once

#include "core/game/global_define.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"

// The values serve as indices for ChangeSprite, so their order must match the sprites in the
// template.
enum class eUIScrollListTab { OFF, ON };

// A tab of a list window. One without a text stays hidden.
class UIScrollListTab final : public Component {
public:
    void Initialize(SystemStringLabel label, GlobalDefine::CallbackSelectID callback, int callback_id);
    void Initialize(const qLanguageText& languageText, GlobalDefine::CallbackSelectID callback, int callback_id);
    void InitializeDebug(const std::string& str, GlobalDefine::CallbackSelectID callback, int callback_id) {
        // Uses the same string for both texts of qLanguageText. An empty one hides the tab.
        Initialize(qLanguageText{str, str}, std::move(callback), callback_id);
    }
    void SetView(bool flag) { hideObject->SetActive(flag); }
    void SetInteractable(bool flag);
    void SetSprite(eUIScrollListTab sprite_type) { spriteChanger->ChangeSprite(static_cast<int>(sprite_type), false); }
    void OnSelect() { m_Callback(m_CallbackID); }

    void OnAwake() override;

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("tabNameText", tabNameText);
        f("spriteChanger", spriteChanger);
        f("tabButton", tabButton);
        f("disableImage", disableImage, Optional);
    }

private:
    void Show(bool flag, GlobalDefine::CallbackSelectID callback, int callback_id);

    Ref<Object> hideObject;
    Ref<Label> tabNameText;
    Ref<SpriteChanger> spriteChanger;
    Ref<Button> tabButton;
    Ref<Image> disableImage;
    GlobalDefine::CallbackSelectID m_Callback;
    int m_CallbackID = 0;
    // Read in OnAwake. Before that it is 0, and a tab's width would follow from its text alone.
    float m_Width = 0;  // in the template
};
