#include "ui/parts/object_pool_manager.h"

#include <algorithm>

#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "ui/buttons/ui_button.h"

namespace {

void Hide(Object* object) {
    if (auto* button = object ? object->GetComponent<UIButton>() : nullptr) button->SetActive(false);
}

}  // namespace

Routine ObjectPoolManager::Initialize(Callback<> created) {
    if (m_Initialized) co_return;
    const auto fill = [this](Pool& pool, std::string_view holder, const std::vector<std::string>& templates) {
        pool.holder = &World::Current().Create(std::string(holder), &GetObject());
        pool.holder->SetActive(false);
        for (const auto& name : templates) pool.list.push_back({name, name, {}});
    };
    fill(m_Info, "Info", uiScrollListInfoList);
    fill(m_Category, "Category", {});
    fill(m_Bustup, "Bustup", bustupList);
    fill(m_EquipTree, "EquipTree", uiEquipTreeList);
    for (int i = 0; i < uiScrollListCategoryNum; ++i)
        m_Category.list.push_back({std::to_string(i), uiScrollListCategoryTemplate, {}});

    // From the scene's start: what the frame did before counts too.
    WorkSlice slice([] { return World::Current().clock.SinceSceneLoaded(); }, 0);
    // The trees are large and seldom seen: each is made at its first loan.
    for (Pool* pool : {&m_Info, &m_Category, &m_Bustup})
        for (Entry& entry : pool->list) {
            pool->Make(entry);
            if (pool == &m_Category) Hide(entry.object);
            if (pool != &m_Category || &entry == &pool->list.back()) created();
            if (slice.IsOver()) co_await NextFrame();
        }
    m_Initialized = true;
}

// Those that are lent out go too.
void ObjectPoolManager::OnDestroy() {
    for (Pool* pool : {&m_Info, &m_Category, &m_Bustup, &m_EquipTree})
        for (const Entry& entry : pool->list) World::Current().Destroy(entry.object);
}

ObjectPoolManager::Entry* ObjectPoolManager::Pool::Find(std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const Entry& entry) { return entry.name == name; });
    return found == list.end() ? nullptr : &*found;
}

void ObjectPoolManager::Pool::Make(Entry& entry) {
    entry.object = World::Current().Instantiate(entry.templateName, holder, entry.name);
    if (entry.object) entry.object->lent = true;
}

Object* ObjectPoolManager::Pool::Lend(Entry& entry, Object* parent) {
    if (!entry.object) Make(entry);  // not made yet, or it died with its last borrower
    if (!entry.object || entry.object->Parent() == parent) return entry.object;
    entry.object->SetParent(parent);
    entry.object->SetLayer(parent->Layer());
    return entry.object;
}

void ObjectPoolManager::Pool::TakeBack(Entry& entry) {
    if (entry.object && entry.object->Parent() != holder.Get()) entry.object->SetParent(holder);
}

Object* ObjectPoolManager::Lend(Pool& pool, std::string_view name, Object* parent) {
    Entry* entry = pool.Find(name);
    if (entry) return pool.Lend(*entry, parent);
    Log::Error("[ObjectPoolManager] 存在しません::{}", name);
    return nullptr;
}

void ObjectPoolManager::TakeBack(Pool& pool, std::string_view name) {
    if (Entry* entry = pool.Find(name)) return pool.TakeBack(*entry);
    Log::Error("[ObjectPoolManager] 存在しません::{}", name);
}

Object* ObjectPoolManager::Rental_UIScrollListInfo(std::string_view object_name, Object* parent) {
    return Lend(m_Info, object_name, parent);
}
void ObjectPoolManager::ReturnO_UIScrollListInfo(std::string_view object_name) { TakeBack(m_Info, object_name); }

Object* ObjectPoolManager::Rental_UIEquipTree(std::string_view object_name, Object* parent) {
    return Lend(m_EquipTree, object_name, parent);
}
void ObjectPoolManager::ReturnO_UIEquipTree(std::string_view object_name) { TakeBack(m_EquipTree, object_name); }

Object* ObjectPoolManager::Rental_Bustup(std::string_view object_name, Object* parent) {
    Entry* entry = m_Bustup.Find(object_name);
    Object* portrait = entry ? m_Bustup.Lend(*entry, parent) : nullptr;
    if (portrait) portrait->place.scale = {1, 1, 1};
    return portrait;
}

bool ObjectPoolManager::Return_Bustup(std::string_view object_name) {
    Entry* entry = m_Bustup.Find(object_name);
    if (entry) m_Bustup.TakeBack(*entry);
    return entry != nullptr;
}

ObjectPoolManager::Entry* ObjectPoolManager::Category(int id) {
    if (id >= 0 && id < static_cast<int>(m_Category.list.size())) return &m_Category.list[id];
    Log::Error("[ObjectPoolManager] 存在しません::{}", id);
    return nullptr;
}

UIButton* ObjectPoolManager::Rental_UIScrollListCategory(int id, Object* parent) {
    Entry* entry = Category(id);
    Object* button = entry ? m_Category.Lend(*entry, parent) : nullptr;
    return button ? button->GetComponent<UIButton>() : nullptr;
}

void ObjectPoolManager::Return_UIScrollListCategory(int id) {
    Entry* entry = Category(id);
    if (!entry) return;
    Hide(entry->object);
    m_Category.TakeBack(*entry);
}

void ObjectPoolManager::Return_UIScrollListCategory() {
    for (int i = 0; i < static_cast<int>(m_Category.list.size()); ++i) Return_UIScrollListCategory(i);
}
