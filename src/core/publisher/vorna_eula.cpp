#include "core/publisher/vorna_eula.h"

#include "core/common/system_define.h"
#include "core/publisher/consent_library.h"
#include "engine/base/objects/world.h"

namespace {

bool IsLibraryDisabled() { return SystemDefine::I().GetSystemDefineData("VORNA_LIB_DISABLE"); }

}  // namespace

std::string Vorna_Eula::vEulaVer() const { return IsLibraryDisabled() ? "EditorVersion" : ""; }

void Vorna_Eula::vEulaView() {
    if (!IsLibraryDisabled()) ConsentActivity::showchoiceDialogView();
}

void Vorna_Eula::Update() {
    if (!m_Init || m_UpdateFlag) return;
    if (m_WaitTime > 0) {
        m_WaitTime -= World::Current().clock.Delta();
        return;
    }
    m_WaitTime = 0.2f;
    m_UpdateFlag = vEulaCheck();
}
