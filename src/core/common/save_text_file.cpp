#include "core/common/q_save_data.h"
#include "core/common/system_define.h"
#include "core/platform/app_folders.h"
#include "engine/base/storage/whole_file.h"

namespace {

bool IsOn() { return SystemDefine::I().GetSystemDefineData("DEBUG_MODE"); }

std::filesystem::path PathOf(std::string_view name) {
    return AppFolders::I().persistent / "SaveData" / (std::string(name) + ".dat");
}

}  // namespace

void SaveTextFile::Write(std::string_view name, std::string_view text) {
    if (IsOn() && !WriteFile(PathOf(name), text)) Log::Error("{} cannot be written", PathOf(name).string());
}

std::string SaveTextFile::Read(std::string_view name) {
    return IsOn() ? FileExistsRead(PathOf(name)).value_or("") : std::string();
}
