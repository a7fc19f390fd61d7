#include "title/eula_manager.h"

#include "core/common/sbt.h"
#include "core/publisher/vorna_eula.h"
#include "data/excel.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

void EulaManager::Initialize(UIButtonBase::CallbackDefault yes_callback, UIButtonBase::CallbackDefault no_callback) {
    SetActive(true);
    GlobalDefine::LabelSetText(mainText, SystemStringLabel::EULA_MESSAGE);

    const auto withVersion = [](const std::string& text) -> std::string {
        return (Sbt::i() + text).Replace("#EULAVERSION#", Vorna_Eula::I()->GetVersion());
    };
    const auto& version = Excel::I()->GetData(SystemStringLabel::EULA_VERSION).text;
    GlobalDefine::LabelSetText(versionText, withVersion(version.ja), withVersion(version.en));

    buttonYes->SetText(SystemStringLabel::EULA_YES);
    buttonYes->SetCallback(std::move(yes_callback));
    buttonNo->SetText(SystemStringLabel::EULA_NO);
    buttonNo->SetCallback(std::move(no_callback));
}
