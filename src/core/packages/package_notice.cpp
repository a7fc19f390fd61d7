#include "core/packages/package_notice.h"

#include "core/scenes/scene_change_manager.h"
#include "engine/stage/input/input.h"
#include "ports/ui.h"

void PackageNotice::ShowWhenIdle() {
    if (m_Kind == Kind::None || !SceneChangeManager::IsActive(false) || !SceneChangeManager::I()->isIdle() ||
        !Input::Current().IsGateOpen() || Ports::Dialog::isActive())
        return;
    // Until it is tapped away: a scene change closes every dialog.
    const Callback<> tapped(this, [this] { m_Kind = Kind::None; });
    if (m_Kind == Kind::Renewed)
        Ports::Dialog::Tell("ゲームのデータが新しくなりました。\n次の起動時にダウンロードします。",
                            "There is new data for the game.\nIt will be downloaded at the next start.", tapped);
    else
        Ports::Dialog::Tell("ゲームのデータの一部が壊れています。\nゲームをインストールし直してください。",
                            "Some of the game's data is damaged.\nPlease install the game again.", tapped);
}
