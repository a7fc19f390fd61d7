#pragma once

#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/image.h"
#include "state/inventory.h"
#include "ui/lists/ui_scroll_list_dialog.h"

// The list of a business day's sales, one row a shelf.
class UIScrollReportList final : public UIScrollListBase {
public:
    UIScrollReportList() : UIScrollListBase("UIScrollReportList") {}

    void Initialize(int list_max, const UIScrollReportParam& scroll_param, SystemStringLabel window_name,
                    Binder callback) {
        Begin(list_max, scroll_param.listChildTemplate, window_name, std::move(callback));
    }
    void StartAnimation(eUIAnimationPlayType type, bool play) { uiListAnimation->StartAnimation(type, play); }

    void Fields(auto& f) {
        UIScrollListBase::Fields(f);
        f("uiListAnimation", uiListAnimation);
        f("uiTapWait", uiTapWait);
    }

    Ref<UITapWaitManager> uiTapWait;
};

class UIScrollReportListChild_Report final : public InfiniteScrollItemBase {
public:
    void Initialize(const RegisterInfo& shelf);

    void Fields(auto& f) {
        f("numGroup", numGroup);
        f("iconImage", iconImage);
        f("itemNameText", itemNameText);
        f("arrorImage", arrorImage);
        f("priceText", priceText);
        f("pricePerText", pricePerText);
        f("stockText", stockText);
        f("sellText", sellText);
        f("soldOutImage", soldOutImage);
        f("saleEffect", saleEffect);
    }

private:
    Ref<Object> numGroup, saleEffect;
    Ref<Image> iconImage;
    Ref<Label> itemNameText, priceText, pricePerText, stockText, sellText;
    Ref<SpriteChanger> arrorImage, soldOutImage;

    int m_Sold = 0;  // as last drawn: the effect plays when it has grown
};

// The day's totals beside the list.
class UIScrollReportList_AddWindow final : public Component {
public:
    void Initialuze();
    void UpdateParam(int face_num, int price);
    void Celebrate() { totalEffect->SetActive(true); }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("faceLabelText", faceLabelText);
        f("faceNumText", faceNumText);
        f("sellLabelText", sellLabelText);
        f("sellNumText", sellNumText);
        f("totalEffect", totalEffect);
    }

    UIAnimationController uiAnimation;

private:
    Ref<Label> faceLabelText, faceNumText, sellLabelText, sellNumText;
    Ref<Object> totalEffect;
};
