#pragma once

#include <vector>

#include "field/events/map_event_base.h"
#include "field/figures/map_character_controller.h"
#include "state/inventory.h"
#include "tables/all_tables.h"

struct MapEnemyInfo;

// A visible monster. It patrols around its point, chases a player who comes near that point, starts a battle on
// contact, and returns some time after it. Its saved state is a record in `GlobalParam::mapEnemyList`.
class MapEnemyPoint final : public MapEventBase {
public:
    void SetFreezeFlag(bool flag);
    void SetDirectFreezeFlag(bool flag);
    void SetCharaEnable(bool flag);
    void SetEnemyInfo();  // writes its place and facing into its record
    void CheckQuest();    // shows a mark if a quest wants one of its group
    void DeadEnemy();
    void InitSet() { m_Init = true; }
    void OnForcusTap();  // knocks it back twice; the third tap defeats it without a battle

    MapCharacterController* Character() const { return m_CharaController; }

    void Update() override;

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("initDirect", initDirect);
        f("colliderObject", colliderObject);
        f("dropItemTemplate", dropItemTemplate);
    }

private:
    static constexpr int fullLife = 2;

    void LookUpRow() override;
    void Refresh() override;
    void OnPlayerTriggerEnter() override;
    void OnPlayerTriggerStay() override { OnPlayerTriggerEnter(); }
    void OnPlayerTriggerExit() override {}

    // Looked up each time: loading and leaving replace the list while the map lives. May be null.
    MapEnemyInfo* Record() const;
    bool LoadCharacter();
    void Restore(MapEnemyInfo& record);
    void ShowUnit();
    void CountDown();
    void Roam();
    void Patrol();
    float PlayerDistance() const;  // from the point

    eDirect initDirect = eDirect::Up;
    Ref<Object> colliderObject;  // active exactly while the monster is shown
    std::string dropItemTemplate;

    const db::EnemyPoint* m_EnemyPoint = nullptr;
    Ref<MapCharacterController> m_CharaController;
    glm::vec3 m_StartPosition{0};
    glm::vec3 m_StartCharaPosition{0};  // local
    float m_StopTime = 0;               // seconds of rest left
    float m_DamageTime = 0;             // seconds it stays dazed after a tap
    int m_Life = fullLife;
    bool m_Init = false;  // false from a contact until its battle has ended
    bool m_FreezeFlag = false;
};
