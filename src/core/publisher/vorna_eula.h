#pragma once

#include <string>

#include "core/common/singleton_component.h"

// The terms-of-use consent: its version, and the publisher's own consent dialog.
class Vorna_Eula final : public SingletonComponent<Vorna_Eula> {
public:
    void vEulaInit() { m_Init = true; }
    bool vEulaCheck() const { return m_Init; }
    bool isUpdateEnd() const { return m_UpdateFlag; }  // the check is done
    std::string vEulaVer() const;
    std::string GetVersion() const { return vEulaVer(); }  // empty: the publisher's library asks by itself
    void vEulaView();

    void Update() override;

private:
    bool m_Init = false, m_UpdateFlag = false;
    float m_WaitTime = 0;  // seconds to the next check
};
