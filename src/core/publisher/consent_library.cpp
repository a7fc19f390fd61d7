#include "core/publisher/consent_library.h"

#include "core/game/game_system.h"
#include "core/publisher/publisher_window.h"
#include "engine/base/storage/preferences.h"

void ConsentActivity::showchoiceDialogView() {
    const auto remember = [](int choice) {
        Preferences::Current().Set("vorna_consent", choice == 0 ? "accepted" : "declined");
        (void)Preferences::Current().Flush();  // asked again when it is lost
    };
    PublisherWindow::Open(
        "本作は現状のまま提供され、保証はありません。\nセーブと設定はこの端末だけに残ります。\n"
        "絵・音楽・フォントには、クレジットにある\n各作者のライセンスが適用されます。\n\n"
        "利用規約に同意しますか？",
        "This game is provided as is, without warranty. Saved games and options stay on this "
        "device. The pictures, music and fonts are under the licences of their authors, who are "
        "named in the credits.\n\nDo you accept the terms of use?",
        {{"同意する", "Accept"}, {"同意しない", "Decline"}}, Callback<int>(GameSystem::I(), remember));
}
