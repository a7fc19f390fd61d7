#include "core/publisher/open_page.h"

#include "core/platform/device.h"
#include "core/publisher/publisher_window.h"

void OpenPage(std::string_view address) {
    if (!address.empty()) return void(Device::OpenAddress(address));
    PublisherWindow::Open("このページのアドレスが設定されていません。",
                          "This copy of the game has no address\nset up for that page.", {{"閉じる", "Close"}}, {});
}
