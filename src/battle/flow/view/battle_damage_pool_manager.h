#pragma once

#include <deque>
#include <vector>

#include "battle/flow/view/battle_damage_controller.h"
#include "state/character.h"

// Shows each combatant's queued pop-ups one after another, on objects that are made with the scene.
class BattleDamagePoolManager final : public Component {
public:
    // Queues a pop-up. It starts with the next update at the earliest.
    void StartDmg(CharacterInfo& chara, DamageViewParam popUp);

    // Those that are showing, in the whole battle or over one cell.
    int GetUseListCount() const { return static_cast<int>(m_UseList.size()); }
    int GetUseListCount(const BattleCursorPoint2D* point2D) const;
    // True when none is showing and none is queued.
    bool IsIdle() const;
    bool IsIdle(const CharacterInfo& chara) const;

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("damageObject", damageObject);
        f("damageObjectCount", damageObjectCount);
    }

private:
    void StartOldest(CharacterInfo& chara);
    void TakeBackFinished();

    std::string damageObject;  // the name of the pop-up's template
    int damageObjectCount = 48;

    std::vector<Ref<BattleDamageController>> m_UseList;
    std::deque<Ref<BattleDamageController>> m_HideList;
    std::vector<CharacterInfo*> m_CharaList;  // with a queue or a running gap
};
