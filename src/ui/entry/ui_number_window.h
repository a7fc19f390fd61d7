#pragma once

#include <array>

#include "core/packages/sprite_changer.h"
#include "rules/list_rows.h"
#include "tables/ArenaShopLabel.h"
#include "tables/BillingShopLabel.h"
#include "ui/buttons/ui_button.h"
#include "ui/buttons/ui_slider.h"

// What a use of the quantity window shows of the thing itself; written with its screen.
template <class Thing, class... Rest>
class UINumberWindow_Panel : public Component {
public:
    virtual void SetParam(Thing thing, int num, Rest... rest) = 0;
};

// The bar under the number, hidden when there is nothing to choose.
class UINumberWindow_Slider final : public Component {
public:
    void Initialize(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback);
    void SetParam(int now, bool play_se) { uiSlider->SetParam(now, play_se); }

    void Fields(auto& f) {
        f("uiSlider", uiSlider);
        f("uiSliderMinText", uiSliderMinText);
        f("uiSliderMaxText", uiSliderMaxText);
    }

private:
    Ref<UISlider> uiSlider;
    Ref<Label> uiSliderMinText, uiSliderMaxText;
};

// The number with its steps: one for each tap, the screen keeps them in range.
class UINumberWindow_NumButton final : public Component {
public:
    void SetParam(int param);
    void SetInterractable(bool flag);
    void SetCallback(GlobalDefine::CallbackSelectID callback) { m_Callback = std::move(callback); }

    void OnAwake() override;

    void Fields(auto& f) {
        f("volumeText", volumeText);
        f("p01Button", m_Buttons[0]);
        f("p10Button", m_Buttons[1]);
        f("m01Button", m_Buttons[2]);
        f("m10Button", m_Buttons[3]);
    }

private:
    void OnStep(int step);

    Ref<Label> volumeText;
    std::array<Ref<UIButton>, 4> m_Buttons;
    GlobalDefine::CallbackSelectID m_Callback;
};

class UINumberWindow_Register;

// The window that asks how many. The screen keeps the number: it handles the slider and the steps, and wires the OK
// button.
class UINumberWindow final : public Component {
public:
    using CallbackNumber = GlobalDefine::CallbackSelectIDBool;  // the number, and whether to play the slider's sound

    void Initialize_Shop(const ShopInfo& pInfo, int num, int min, int max, int shop_type,
                         CallbackNumber slider_callback);
    void Initialize_Create(const RecipeInfo& pInfo, int num, int min, int max, CallbackNumber slider_callback);
    void Initialize_Create(EquipLabel label, int num, int min, int max, CallbackNumber slider_callback) {
        Initialize_Create(RecipeInfo{.equip = label}, num, min, max, std::move(slider_callback));
    }
    void Initialize_Create(PartsLabel label, int num, int min, int max, CallbackNumber slider_callback) {
        Initialize_Create(RecipeInfo{.parts = label}, num, min, max, std::move(slider_callback));
    }
    void Initialize_JewelShop(BillingShopLabel label, int num, int min, int max, CallbackNumber slider_callback);
    void Initialize_ArenaShop(ArenaShopLabel label, int num, int min, int max, CallbackNumber slider_callback);
    // Without filling a panel. isEnabled: the step buttons.
    void Open(SystemStringLabel ok, int num, int min, int max, bool isEnabled, CallbackNumber slider_callback);
    // Fills the panel of that use, if the window has it.
    void FillPanel(const RecipeInfo& pInfo, int num);
    void FillPanel(const ShopInfo& pInfo, int num, int shop_type);
    void FillPanel(BillingShopLabel label, int num);
    void FillPanel(ArenaShopLabel label, int num);
    void SetActive(bool flag);  // only shows: the clips hide it

    void OnAwake() override { hideObject->SetActive(false); }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("hideObject", hideObject);
        f("titleText", titleText);
        f("okButton", okButton);
        f("slider", slider);
        f("numButton", numButton);
        f("create", create, Optional);
        f("register", registerPanel, Optional);
        f("shop", shop, Optional);
        f("jewelShop", jewelShop, Optional);
        f("arenaShop", arenaShop, Optional);
    }

    UIAnimationController uiAnimation;
    Ref<Label> titleText;
    Ref<UIButton> okButton;
    Ref<UINumberWindow_Slider> slider;
    Ref<UINumberWindow_NumButton> numButton;
    Ref<UINumberWindow_Register> registerPanel;

private:
    Ref<UINumberWindow_Panel<const RecipeInfo&>> create;
    Ref<UINumberWindow_Panel<const ShopInfo&, int>> shop;  // shop_type
    Ref<UINumberWindow_Panel<BillingShopLabel>> jewelShop;
    Ref<UINumberWindow_Panel<ArenaShopLabel>> arenaShop;
    Ref<Object> hideObject;
};

// The thing that is crafted or put on a shelf.
class UINumberWindow_TopItem final : public Component {
public:
    void SetParam(EquipLabel label, int creft_num, float proficiencyPar);
    void SetParam(PartsLabel label, int creft_num);
    void SetParam_Create(int type_equip);  // the captions
    void SetParam_Register(const EquipInfo& pInfo, int have, int price_per);

    void Fields(auto& f) {
        f("createLabel", createLabel);
        f("iconImage", iconImage);
        f("nameText", nameText);
        f("priceTop", priceTop, Optional);
        f("arrowImage", arrowImage, Optional);
        f("priceText", priceText, Optional);
        f("priceParText", priceParText, Optional);
        f("haveText", haveText);
        f("proficiencyText", proficiencyText, Optional);
        f("proficiencyLabel", proficiencyLabel, Optional);
        f("craftText", craftText, Optional);
        f("equipText", equipText, Optional);
        f("equipSlash", equipSlash, Optional);
    }

private:
    void ShowCounts(int have, int craft, int max, int equip_num);
    void ShowProficiency(float percent);
    void ShowPrice(int price);

    std::array<Ref<Label>, 5> createLabel;
    Ref<Image> iconImage;
    Ref<Label> nameText, priceText, priceParText, haveText, proficiencyText, proficiencyLabel, craftText, equipText,
        equipSlash;
    Ref<Object> priceTop;
    Ref<SpriteChanger> arrowImage;
};

// A material of a recipe.
class UINumberWindow_Create_Parts final : public Component {
public:
    void SetParam(PartsLabel label, int need, int create_num);

    void Fields(auto& f) {
        f("iconImage", iconImage);
        f("nameText", nameText);
        f("needText", needText);
        f("useText", useText);
        f("haveText", haveText);
    }

private:
    Ref<Image> iconImage;
    Ref<Label> nameText, needText, useText, haveText;
};
