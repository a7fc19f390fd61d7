/*
 * Borrows buttons from the shared pool, spreads them evenly over the width of the bar and hands
 * them back on Destroy. The setters reach the borrowed buttons through Find, so they take effect
 * after Initialize, and a wrong number is logged and ignored. Buttons go back by their number,
 * which is also their index in m_ButtonList.
 */
#include "ui/lists/ui_list_category.h"

#include "engine/base/text/log.h"
#include "ui/parts/object_pool_manager.h"

void UIListCategory::Initialize(int button_num, float magine, UIButtonBase::CallbackSelectID callback) {
    m_ButtonList.clear();
    m_RentalFlag = true;
    auto* pool = ObjectPoolManager::I();
    if (!pool) return;
    const float full = GetObject().Size().x, count = static_cast<float>(button_num);
    // The gaps are taken off first: 600 units, 4 buttons and gaps of 20 give (600 - 60) / 4 = 135.
    const float width = (full - (count - 1) * magine) / count;
    for (int id = 0; id < button_num; ++id) {
        UIButton* button = pool->Rental_UIScrollListCategory(id, hideObject);
        if (!button) break;
        Object& object = button->GetObject();
        object.SetSize({width, object.Size().y});
        // Counted from the middle of the bar; with those numbers -232.5, -77.5, 77.5 and 232.5.
        object.place.position.x = (width - full) / 2 + static_cast<float>(id) * (width + magine);
        button->SetCallback(callback, id);
        button->SetSelectEffect(false);
        button->SetInterractable(true);
        button->SetActive(true);
        m_ButtonList.push_back(button);
    }
    // Higher numbers may still be out from a longer bar; max keeps a negative count from starting
    // below 0.
    for (int id = std::max(button_num, 0); id < pool->uiScrollListCategoryNum; ++id)
        pool->Return_UIScrollListCategory(id);
}

// Another bar may have taken some of them over by now.
void UIListCategory::Destroy() {
    // Emptied first, so a second call, as from OnDestroy after an explicit Destroy, finds nothing
    // to return.
    const auto buttons = std::exchange(m_ButtonList, {});
    m_RentalFlag = false;
    if (!ObjectPoolManager::IsActive(false)) return;
    for (int id = 0; id < static_cast<int>(buttons.size()); ++id)
        if (buttons[id] && buttons[id]->GetObject().IsInside(*hideObject))
            ObjectPoolManager::I()->Return_UIScrollListCategory(id);
}

UIButton* UIListCategory::Find(int id) const {
    if (id >= 0 && id < static_cast<int>(m_ButtonList.size())) return m_ButtonList[id];
    Log::Error("[UIListCategory] button {} of {}", id, m_ButtonList.size());
    return nullptr;
}

void UIListCategory::SetSelectEffect(int id, bool flag) {
    if (auto* button = Find(id)) button->SetSelectEffect(flag);
}

void UIListCategory::SetText(int id, SystemStringLabel label) {
    if (auto* button = Find(id)) button->SetText(label);
}

void UIListCategory::SetDebugText(int id, const std::string& text) {
    if (auto* button = Find(id)) button->SetDebugText(text);
}

void UIListCategory::SetInterractable(int id, bool flag) {
    if (auto* button = Find(id)) button->SetInterractable(flag);
}
