#pragma once

#include <string>
#include <string_view>
#include <vector>

// The build flags, one list a build, read from the built-in resource "SystemDefine". Code asks by name at the moment
// the behaviour is needed.
struct SystemDefineData {
    std::string defineName;
    bool enableFlag = false;
    std::string onString, offString, infoString;  // for those who edit the list

    void Fields(auto& f) {
        f("defineName", defineName);
        f("enableFlag", enableFlag);
        f("onString", onString);
        f("offString", offString);
        f("infoString", infoString);
    }
};

struct SystemDefineList {
    std::vector<SystemDefineData> m_List;
    std::string svnVersion;  // shown by the title of debug builds

    bool GetSystemDefineData(std::string_view defineName) const;
    void SetSystemDefineData(std::string_view defineName, bool flag);  // for the rest of the run
    void Save() {}

    void Fields(auto& f) {
        f("m_List", m_List);
        f("svnVersion", svnVersion);
    }
};

namespace SystemDefine {

SystemDefineList& I();  // read on first use
void Reload();          // after the app's folders changed

}  // namespace SystemDefine

// Addresses and keys, which differ between installations and must not be in the code. They are read from
// "settings.json" beside the build flags; a missing file leaves everything empty.
struct BuildSettings {
    std::string serverDeveloper, serverDebug, serverRelease;  // base addresses of the package server
    std::string saveKey, saveVector;                          // 16 ASCII characters each; never logged
    // Pages opened outside the game.
    std::string faceBookURL_jp, faceBookURL_en, reviewUrl, supportUrl;
    std::string debugScene;  // a debug build starts in this scene instead of the title

    static const BuildSettings& I();

    void Fields(auto& f) {
        f("serverDeveloper", serverDeveloper);
        f("serverDebug", serverDebug);
        f("serverRelease", serverRelease);
        f("saveKey", saveKey);
        f("saveVector", saveVector);
        f("faceBookURL_jp", faceBookURL_jp);
        f("faceBookURL_en", faceBookURL_en);
        f("reviewUrl", reviewUrl);
        f("supportUrl", supportUrl);
        f("debugScene", debugScene);
    }
};

namespace BuildParam {

inline constexpr std::string_view VERSION_NAME = "1.0.0";  // of the game, shown by the title
inline constexpr int ASSET_BUNDLE_VERSION =
    112;  // of the package index; names its folder on the server and in the cache

}  // namespace BuildParam
