#include "core/game/save_failure.h"

#include <cerrno>
#include <fmt/format.h>

#include "data/excel.h"
#include "engine/base/storage/preferences.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

namespace {

SystemStringLabel AdviceOn(std::error_code problem) {
    switch (problem.value()) {
        case ENOSPC:
        case EDQUOT:
        case EFBIG:
            return SystemStringLabel::TEXT_SAVEFAIL_SPACE;
        case EROFS:
        case EACCES:
        case EPERM:
        case ENOENT:
        case ENOTDIR:
            return SystemStringLabel::TEXT_SAVEFAIL_FOLDER;
        default:
            return SystemStringLabel::TEXT_SAVEFAIL_DISK;
    }
}

}  // namespace

qLanguageText SaveFailure(std::string_view jp, std::string_view en) {
    const qLanguageText& advice = Excel::I()->GetData(AdviceOn(Preferences::Current().Problem())).text;
    return {fmt::format("{}\n{}", jp, advice.ja), fmt::format("{}\n{}", en, advice.en)};
}
