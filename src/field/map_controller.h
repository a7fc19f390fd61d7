#pragma once

#include <string_view>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/scenes/lightmap_settings_save_data.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/ScpLabel.h"

class Image;
class MapEnemyPoint;
class MapEventBase;
class MapEventObject;
class MapJumpPoint;
class MapNpcPoint;
class qLib_MiniMapScreenShot;

// A place where scripts can put an effect.
class MapEffectPoint final : public Component {};

// The manager of a map scene. It initialises the scene's events in tree order, then starts the player, and afterwards
// finds things by name for scripts and passes requests on to all monsters.
class MapController final : public SingletonComponent<MapController> {
public:
    bool AwakeEnd() const { return m_AwakeEnd; }
    bool StartEnd() const { return m_StartEnd; }

    void Collect(Object& tree);  // adds the events and effect points below it to the lists

    // Each returns the first with that object name, or null.
    MapNpcPoint* GetNpc(std::string_view name) const;
    MapEventObject* GetEventObject(std::string_view name) const;
    Object* GetEffectPoint(std::string_view name) const;
    const std::vector<Ref<MapNpcPoint>>& People() const { return m_MapNpcPointList; }
    Object* FindObject(std::string_view find_name) const;  // an active one in any scene

    void SetEnemyFreeze(bool flag);
    void CheckEnemyQuest();
    void SetEnemyInfo();   // writes the monsters' places into their records
    int StealthPercent();  // of the party; computed at most once a frame

    Routine InitializeEventObject();  // every event checks again whether it is present
    void SetIconView();
    void UIImageEnabled(bool flag);

    // Places the player at the link's point, or at the map's start. Returns the script to run on arrival, if any.
    ScpLabel SetMapPointLinkToPlayer(MapPointLinkLabel label);
    void SetStartPosition(const MapJumpPoint* point);
    void SetStartPosition(glm::vec3 position, glm::vec2 rotation);

    void OnAwake() override;
    void Start() override { StartRoutine(StartMap()); }

    void Fields(auto& f) {
        f("initJumpPoint", initJumpPoint, Optional);
        f("m_UIImageList", m_UIImageList, Optional);
        f("lightmapLoadData_N", lightmapLoadData_N, Optional);
        f("lightmapLoadData_H", lightmapLoadData_H, Optional);
        f("screenShot", screenShot);
        f("minimapScale", minimapScale);
        f("minimapPos", minimapPos);
        f("minimapAreaPos", minimapAreaPos);
        f("minimapDungeonPos", minimapDungeonPos);
    }

    Ref<MapJumpPoint> initJumpPoint;
    Ref<qLib_MiniMapScreenShot> screenShot;
    glm::vec2 minimapScale{1}, minimapPos{0};  // from this map's markers to the picture of the whole dungeon

private:
    Routine StartMap();

    std::vector<Ref<Image>> m_UIImageList;
    LightmapSettingsSaveData lightmapLoadData_N, lightmapLoadData_H;
    glm::vec2 minimapAreaPos{0}, minimapDungeonPos{0};  // of the minimap's window in its two large forms

    std::vector<Ref<MapEventBase>> m_MapEventBaseList;
    std::vector<Ref<MapJumpPoint>> m_MapJumpPointList;
    std::vector<Ref<MapNpcPoint>> m_MapNpcPointList;
    std::vector<Ref<MapEventObject>> m_MapEventObjectList;
    std::vector<Ref<MapEnemyPoint>> m_MapEnemyPointList;
    std::vector<Ref<MapEffectPoint>> m_MapEffectPointList;
    long m_StealthFrame = -1;
    int m_Stealth = 0;
    bool m_AwakeEnd = false, m_StartEnd = false;
};
