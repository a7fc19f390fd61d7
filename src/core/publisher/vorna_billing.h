#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "core/common/singleton_component.h"

class VornaBilling;

// The interface to the billing library, which holds the purchased jewels. GlobalParam.jewel mirrors its balance; after
// spending or granting, the caller refreshes it. With VORNA_LIB_DISABLE the mirror is the balance itself.
class Vorna_Billing final : public SingletonComponent<Vorna_Billing> {
public:
    Vorna_Billing();
    ~Vorna_Billing() override;

    void Init();
    void RequestBilling();  // the store: what is bought shows in the balance later
    void RequestRestore();
    void UsePoint(int amount);
    void AppendPoint(int amount);  // up to 99999 in all
    int GetPoint() const;
    void Refresh(bool focus_callback = false);  // the mirror

    void OnFocus(bool focused) override;

private:
    int Capped(int amount) const;

    static constexpr std::array<std::string_view, 5> androidNormalItemIds{
        "vornait07340001", "vornait07340002", "vornait07340003", "vornait07340004", "vornait07340005"};

    std::unique_ptr<VornaBilling> m_VornaBilling;  // none before Init
};
