#pragma once

#include <string>
#include <string_view>

#include "core/common/singleton_component.h"

// The save service of devices that open a user and mount files. This platform does neither: saved games are in the
// preferences store (qSaveData), and no call to this service touches them.
class SaveFileManager final : public SingletonComponent<SaveFileManager> {
public:
    void OnAwake() override { Initialize(); }
    void OnDestroy() override {
        UnMountData();
        CloseUser();
    }

    void Initialize() { m_Initialize = true; }
    bool GetInitialized() const { return m_Initialize; }

    void OpenUser() { m_UserSetting = true; }
    void CloseUser() { m_UserSetting = false; }
    void MountData(std::string_view /*file_name*/) { m_IsFileMount = false; }
    void UnMountData() { m_IsFileMount = false; }

    void Save(std::string_view file_name, std::string_view /*jsonString*/) { MountData(file_name); }
    std::string Load(std::string_view file_name) {
        MountData(file_name);
        return {};
    }

    void DebugLog(std::string_view /*message*/) {}
    void DebugLogError(std::string_view message) { Log::Error("[SaveFileManager] {}", message); }

private:
    bool m_Initialize = false, m_UserSetting = false, m_IsFileMount = false;
};
