/*
 * Keeps a fixed set of pop-up objects that move between a free list and a list in use. StartDmg
 * only queues an entry on the character; Update counts down each character's gap, starts the
 * oldest entry when a free object exists, and then takes back the finished ones. Entries that find
 * no free object stay queued for a later frame.
 */
#include "battle/flow/view/battle_damage_pool_manager.h"

#include <algorithm>

#include "battle/flow/battle_manager.h"
#include "engine/base/objects/world.h"

void BattleDamagePoolManager::OnAwake() {
    for (int i = 0; i < damageObjectCount; ++i)
        if (Object* popUp = World::Current().Instantiate(damageObject, &GetObject()))
            m_HideList.emplace_back(popUp->GetComponent<BattleDamageController>());
}

void BattleDamagePoolManager::StartDmg(CharacterInfo& chara, DamageViewParam popUp) {
    // A character without a cell has nowhere to show the pop-up, so the entry is dropped.
    if (!FigureOf(chara).battleGridObject.point2D) return;
    chara.damageList.push_back(std::move(popUp));
    // Listing a character twice would count its gap down twice in a frame.
    if (std::ranges::find(m_CharaList, &chara) == m_CharaList.end()) m_CharaList.push_back(&chara);
}

int BattleDamagePoolManager::GetUseListCount(const BattleCursorPoint2D* point2D) const {
    return static_cast<int>(std::ranges::count_if(
        m_UseList, [&](const auto& popUp) { return popUp->parentBattleGridSet.point2D.Get() == point2D; }));
}

bool BattleDamagePoolManager::IsIdle() const {
    // A character may still be listed here with an empty queue while its last gap runs; that does
    // not count as busy.
    return m_UseList.empty() &&
           std::ranges::all_of(m_CharaList, [](const CharacterInfo* chara) { return chara->damageList.empty(); });
}

bool BattleDamagePoolManager::IsIdle(const CharacterInfo& chara) const {
    return chara.damageList.empty() && GetUseListCount(FigureOf(chara).battleGridObject.point2D) == 0;
}

void BattleDamagePoolManager::Update() {
    for (CharacterInfo* chara : m_CharaList) {
        chara->damageListWait -= World::Current().clock.Delta();
        if (chara->damageListWait <= 0 && !chara->damageList.empty() && !m_HideList.empty()) StartOldest(*chara);
    }
    // The character stays listed until its gap is over, so that an entry queued meanwhile still
    // waits for the rest of it.
    std::erase_if(m_CharaList,
                  [](const CharacterInfo* chara) { return chara->damageList.empty() && chara->damageListWait <= 0; });
    TakeBackFinished();
}

void BattleDamagePoolManager::StartOldest(CharacterInfo& chara) {
    const Ref<BattleDamageController> popUp = m_HideList.front();
    m_HideList.pop_front();
    const DamageViewParam entry = std::move(chara.damageList.front());
    chara.damageList.erase(chara.damageList.begin());
    chara.damageListWait = entry.waitTime;

    popUp->parentBattleGridSet = FigureOf(chara).battleGridObject;
    popUp->GetObject().SetParent(FigureOf(chara).battleGridObject.point2D->parentObject);
    popUp->GetObject().place.position = {0, 0, 0};
    // This must come before the lifting below, because it computes the extents that DistanceAbove
    // reads.
    popUp->StartDmg(entry.message, entry.colorType, entry.animationName, entry.useCritical, entry.add_label);

    // The older pop-ups of the cell all move up by as much as the newest of them has to.
    BattleDamageController* previous = nullptr;
    // m_UseList is in starting order, so the last match is the newest older pop-up of the cell.
    // With two plain numbers of size 46 the lift is 20.7 + 10 + 20.7 = 51.4.
    for (const auto& older : m_UseList)
        if (older->parentBattleGridSet.point2D == FigureOf(chara).battleGridObject.point2D) previous = older;
    for (const auto& older : m_UseList)
        if (older->parentBattleGridSet.point2D == FigureOf(chara).battleGridObject.point2D)
            older->Lift(previous->DistanceAbove(*popUp));
    // Added only now, so that the new pop-up does not lift itself.
    m_UseList.push_back(popUp);
}

void BattleDamagePoolManager::TakeBackFinished() {
    std::erase_if(m_UseList, [this](const Ref<BattleDamageController>& popUp) {
        if (popUp->GetActive()) return false;
        popUp->GetObject().SetParent(&GetObject());
        m_HideList.push_back(popUp);
        return true;
    });
}
