#include "core/publisher/vorna_billing.h"

#include <algorithm>

#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "core/publisher/billing_library.h"

namespace {

bool IsLibraryDisabled() { return SystemDefine::I().GetSystemDefineData("VORNA_LIB_DISABLE"); }

}  // namespace

Vorna_Billing::Vorna_Billing() = default;
Vorna_Billing::~Vorna_Billing() = default;

void Vorna_Billing::Init() {
    if (IsLibraryDisabled()) return;
    m_VornaBilling = std::make_unique<VornaBilling>();
    m_VornaBilling->setMaxPoint(1500);
    m_VornaBilling->onStoreClosed = {this, [this] { Refresh(); }};
}

void Vorna_Billing::RequestBilling() {
    if (!IsLibraryDisabled() && m_VornaBilling) m_VornaBilling->requestBilling(androidNormalItemIds);
}

void Vorna_Billing::RequestRestore() {
    if (!IsLibraryDisabled() && m_VornaBilling) m_VornaBilling->requestRestore();
}

void Vorna_Billing::UsePoint(int amount) {
    if (!IsLibraryDisabled() && m_VornaBilling) {
        m_VornaBilling->usePoint(amount);
        return;
    }
    int& jewel = GlobalParam::I()->jewel;
    jewel = std::max(jewel - amount, 0);
}

// The limit counts against the mirror, not against the library's balance.
int Vorna_Billing::Capped(int amount) const {
    return std::min(amount, GlobalDefine::JEWEL_MAX - GlobalParam::I()->jewel);
}

void Vorna_Billing::AppendPoint(int amount) {
    const int granted = Capped(amount);
    if (granted <= 0) return;
    if (IsLibraryDisabled())
        GlobalParam::I()->jewel += granted;
    else if (m_VornaBilling)
        m_VornaBilling->appendPoint(granted);
}

int Vorna_Billing::GetPoint() const {
    if (IsLibraryDisabled()) return GlobalParam::I()->jewel;
    return m_VornaBilling ? m_VornaBilling->getPoint() : 0;
}

void Vorna_Billing::Refresh(bool) {
    if (!IsLibraryDisabled() && GlobalParam::IsActive(false)) GlobalParam::I()->jewel = GetPoint();
}

void Vorna_Billing::OnFocus(bool focused) {
    if (focused) Refresh();
}
