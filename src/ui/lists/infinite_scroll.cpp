#include "ui/lists/infinite_scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "ui/parts/object_pool_manager.h"

void InfiniteScrollItemBase::SetCanvasActive(bool flag) {
    auto* group = GetComponent<AlphaGroup>();
    if (!group) return;
    group->alpha = flag ? 1 : 0;
    group->takesTouches = flag;
}

void InfiniteScroll::CreateObject(int list_max, UpdateCallback callback, const std::string& listChildTemplate) {
    if (!m_IsStart) {
        for (int i = 0; i < viewItemCount; ++i)
            if (Object* row = World::Current().Instantiate(listChildTemplate, &GetObject())) itemList.push_back(row);
        m_OneItemSize = itemList.empty() ? 0 : itemList.front()->Size()[Axis()];
        if (!(m_OneItemSize > 0)) {
            Log::Error("[InfiniteScroll] \"{}\" has no size", listChildTemplate);
            return DestroyObject();
        }
        m_IsStart = true;
        if (static_cast<float>(viewItemCount) < std::ceil(ViewSize() / m_OneItemSize) + 2)
            Log::Error("[InfiniteScroll] {} rows of \"{}\" do not fill the window", viewItemCount, listChildTemplate);
    }
    m_UpdateCallback = std::move(callback);
    SetListMax(list_max);
}

void InfiniteScroll::SetListMax(int list_max) {
    m_ListMax = list_max;
    glm::vec2 size = GetObject().Size();
    size[Axis()] = m_OneItemSize * static_cast<float>(list_max);
    GetObject().SetSize(size);
}

void InfiniteScroll::InitializeScroll(float initPosition) {
    if (itemList.empty()) return;
    maskObject->Stop();
    const float position = std::clamp(initPosition, 0.0f, maskObject->MaxPosition());
    maskObject->SetPosition(position);
    currentItemNo = HeadAt(position, 0);
    UpdateCall();
}

void InfiniteScroll::ToScroll(int select_pos) {
    const float most = maskObject->MaxPosition();
    if (most <= 0) return InitializeScroll(0);
    const float top = m_OneItemSize * static_cast<float>(std::clamp(select_pos, 0, m_ListMax));
    const float bottom = top + m_OneItemSize, position = GetScrollPosition(), end = position + ViewSize();
    if (bottom > end)
        InitializeScroll(position + bottom - end);
    else if (top < position)
        InitializeScroll(top);
}

void InfiniteScroll::UpdateCall() {
    Recycle();
    for (int i = 0; i < static_cast<int>(itemList.size()); ++i)
        if (itemList[i]) ShowRow(*itemList[i], currentItemNo + i);
}

// Two rows stay beyond the beginning of the window while the list moves forward, none while it moves back: rows do not
// flicker to and fro at a border.
int InfiniteScroll::HeadAt(float position, int head) const {
    const float rows = position / m_OneItemSize;
    if (rows > static_cast<float>(head + 2)) return static_cast<int>(std::ceil(rows)) - 2;
    if (rows < static_cast<float>(head)) return static_cast<int>(std::floor(rows));
    return head;
}

void InfiniteScroll::Recycle() {
    const int count = static_cast<int>(itemList.size());
    if (!m_IsStart || m_RentalObject) return;
    const int head = HeadAt(GetScrollPosition(), currentItemNo), way = head - currentItemNo;
    if (way == 0) return;
    currentItemNo = head;
    // Those that stay in sight keep their numbers, however far the others jump.
    const int moved = std::min(std::abs(way), count);
    if (way > 0)
        std::rotate(itemList.begin(), itemList.begin() + moved, itemList.end());
    else
        std::rotate(itemList.begin(), itemList.end() - moved, itemList.end());
    for (int i = 0; i < moved; ++i) {
        const int place = way > 0 ? count - moved + i : i;
        if (itemList[place]) ShowRow(*itemList[place], head + place);
    }
}

void InfiniteScroll::ShowRow(Object& row, int number) {
    row.place.position[Axis()] = m_OneItemSize * static_cast<float>(number) * (Axis() == 1 ? -1 : 1);
    const bool exists = number >= 0 && number < m_ListMax;
    if (auto* item = row.GetComponent<InfiniteScrollItemBase>()) {
        item->SetCanvasActive(exists);
        if (exists) item->Number = number;
    }
    if (exists) m_UpdateCallback(number, row);
}

void InfiniteScroll::RentalObject(const std::string& rental_name) {
    DestroyObject();
    auto* pool = ObjectPoolManager::I();
    m_RentalObject = pool ? pool->Rental_UIEquipTree(rental_name, &GetObject()) : nullptr;
    if (!m_RentalObject) return;
    m_RentalObjectName = rental_name;
    m_RentalObject->place.position = {0, 0, 0};
    m_OneItemSize = m_RentalObject->Size()[Axis()];
    m_UpdateCallback = {};
    itemList = {m_RentalObject};
    m_IsStart = true;
    SetListMax(1);
    ShowRow(*m_RentalObject, 0);
}

void InfiniteScroll::DestroyObject() {
    for (const auto& row : itemList)
        if (row && row != m_RentalObject) World::Current().Destroy(row);
    itemList.clear();
    if (m_RentalObject && m_RentalObject->IsInside(GetObject()) && ObjectPoolManager::IsActive(false))
        ObjectPoolManager::I()->ReturnO_UIEquipTree(m_RentalObjectName);
    m_RentalObject = nullptr;
    m_RentalObjectName.clear();
    m_IsStart = false;
    currentItemNo = 0;
}
