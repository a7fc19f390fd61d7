#include "core/common/system_define.h"

#include <algorithm>

#include "core/platform/app_folders.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"

namespace {

template <class List>
auto FindFlag(List& list, std::string_view name) {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const auto& flag) { return flag.defineName == name; });
    if (found == list.end()) Log::Error("指定のSystemDefineは存在しません >> {}", name);
    return found;
}

template <class T>
T ReadBuiltIn(const char* name, bool mustExist) {
    const auto path = AppFolders::I().builtIn / name;
    const auto text = FileExistsRead(path);
    T record;
    if (!text) {
        if (mustExist) Log::Error("{} is missing", path.string());
    } else if (const auto problem = Json::Read(*text, record); !problem.empty()) {
        Log::Error("{} cannot be read: {}", path.string(), problem);
    }
    return record;
}

struct BuiltIn {
    SystemDefineList defines = ReadBuiltIn<SystemDefineList>("SystemDefine.json", true);
    BuildSettings settings = ReadBuiltIn<BuildSettings>("settings.json", false);
};

BuiltIn& TheBuiltIn() {
    static BuiltIn builtIn;
    return builtIn;
}

}  // namespace

AppFolders& AppFolders::I() {
    static AppFolders folders;
    return folders;
}

bool SystemDefineList::GetSystemDefineData(std::string_view defineName) const {
    const auto found = FindFlag(m_List, defineName);
    return found != m_List.end() && found->enableFlag;
}

void SystemDefineList::SetSystemDefineData(std::string_view defineName, bool flag) {
    const auto found = FindFlag(m_List, defineName);
    if (found != m_List.end()) found->enableFlag = flag;
}

SystemDefineList& SystemDefine::I() { return TheBuiltIn().defines; }
void SystemDefine::Reload() { TheBuiltIn() = BuiltIn(); }
const BuildSettings& BuildSettings::I() { return TheBuiltIn().settings; }
