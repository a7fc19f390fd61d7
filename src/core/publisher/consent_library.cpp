#include "core/publisher/consent_library.h"

#include "core/game/game_system.h"
#include "core/publisher/publisher_window.h"
#include "engine/base/preferences.h"

void ConsentActivity::showchoiceDialogView() {
    const auto remember = [](int choice) {
        Preferences::Current().Set("vorna_consent", choice == 0 ? "accepted" : "declined");
        (void)Preferences::Current().Flush();  // asked again when it is lost
    };
    PublisherWindow::Open("利用規約に同意しますか？", "Do you accept the terms of use?",
                          {{"同意する", "Accept"}, {"同意しない", "Decline"}},
                          Callback<int>(GameSystem::I(), remember));
}
