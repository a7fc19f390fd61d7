#pragma once

#include <vector>

#include "ui/entry/ui_number_window.h"

// One of the shop's three commands: a button with a title, an explanation and a picture.
class UIJewelShopWindow final : public Component {
public:
    // `icon_no` chooses the picture and is what a tap reports.
    void Initialize(SystemStringLabel title_text, SystemStringLabel info_text, int icon_no,
                    GlobalDefine::CallbackSelectID callback);

    void Fields(auto& f) {
        f("m_TitleText", m_TitleText);
        f("m_InfoText", m_InfoText);
        f("m_IconImage", m_IconImage);
    }

private:
    Ref<Label> m_TitleText, m_InfoText;
    std::vector<Ref<Image>> m_IconImage;
};

// The jewel shop's panel of the quantity window. It belongs beside a DealSheet.
class UINumberWindow_JewelShop final : public UINumberWindow_Panel<BillingShopLabel> {
public:
    void SetParam(BillingShopLabel offer, int number) override;
};
