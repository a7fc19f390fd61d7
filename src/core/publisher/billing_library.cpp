#include "core/publisher/billing_library.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

#include "core/common/system_define.h"
#include "core/publisher/publisher_window.h"
#include "engine/base/storage/preferences.h"
#include "state/constants.h"

namespace {

constexpr std::string_view balanceKey = "vorna_billing_balance";
constexpr std::string_view earlierKey = "vorna_billing_points";  // of versions in which everybody started without any

struct Product {
    std::string_view id;
    int points;
};
constexpr Product products[] = {{"vornait07340001", 50},
                                {"vornait07340002", 120},
                                {"vornait07340003", 300},
                                {"vornait07340004", 650},
                                {"vornait07340005", 1400}};

int PointsOf(std::string_view id) {
    const auto* product =
        std::find_if(std::begin(products), std::end(products), [&](const Product& p) { return p.id == id; });
    return product == std::end(products) ? 0 : product->points;
}

int ToPoints(const std::string& text) {
    int points = 0;
    std::from_chars(text.data(), text.data() + text.size(), points);
    return std::clamp(points, 0, GlobalDefine::JEWEL_MAX);
}

}  // namespace

void VornaBilling::requestBilling(std::span<const std::string_view> productIds) {
    if (!SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) return ExplainJewels();
    std::vector<PublisherWindow::Choice> choices;
    std::vector<int> points;
    for (const std::string_view id : productIds) {
        points.push_back(PointsOf(id));
        choices.push_back({fmt::format("ジュエル {}個", points.back()), fmt::format("{} jewels", points.back()),
                           getPoint() + points.back() <= m_MaxPoint});
    }
    choices.push_back({"やめる", "Cancel"});
    PublisherWindow::Open(fmt::format("購入は行われません。\n{}個まで持てます。", m_MaxPoint),
                          fmt::format("Nothing is bought here.\nYou can hold up to {}.", m_MaxPoint), choices,
                          Callback<int>(this, [this, points](int choice) {
                              if (choice < static_cast<int>(points.size()))
                                  appendPoint(points[static_cast<std::size_t>(choice)]);
                              (void)Preferences::Current().Flush();  // no save follows a purchase
                              onStoreClosed();
                          }));
}

void VornaBilling::ExplainJewels() {
    using namespace GlobalDefine;
    PublisherWindow::Open(
        fmt::format(
            "ジュエルは売っていません。\n戦いに{}回勝つごとに{}個、売り上げの\nある営業日{}日ごとに{}個もらえます。",
            JEWEL_BATTLE_MAX, JEWEL_BATTLE_GET, JEWEL_BAR_OPEN_MAX, JEWEL_BAR_OPEN_GET),
        fmt::format("Jewels are not for sale.\nYou earn {} for every {} battles won,\n"
                    "and {} for every {} days of sales in your shop.",
                    JEWEL_BATTLE_GET, JEWEL_BATTLE_MAX, JEWEL_BAR_OPEN_GET, JEWEL_BAR_OPEN_MAX),
        {{"OK", "OK"}}, Callback<int>(this, [this](int) { onStoreClosed(); }));
}

void VornaBilling::requestRestore() {
    PublisherWindow::Open("受け取ったジュエルはすべて反映されています。", "All your jewels are already in your purse.",
                          {{"OK", "OK"}}, nullptr);
}

int VornaBilling::getPoint() const {
    const std::string balance = Preferences::Current().Get(balanceKey);
    if (!balance.empty()) return ToPoints(balance);
    const int earlier = ToPoints(Preferences::Current().Get(earlierKey));
    return std::min(GlobalDefine::JEWEL_INIT_GET + earlier, GlobalDefine::JEWEL_MAX);
}

int VornaBilling::usePoint(int points) {
    const int balance = getPoint();
    return points < 0 || points > balance ? balance : Store(balance - points);
}

int VornaBilling::appendPoint(int points) { return points < 0 ? getPoint() : Store(getPoint() + points); }

// The caller's next save writes it to the disk, together with what the jewels were spent on or earned by.
int VornaBilling::Store(int balance) {
    Preferences::Current().Set(balanceKey, std::to_string(balance));
    return balance;
}
