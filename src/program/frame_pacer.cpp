#include "program/frame_pacer.h"

#include <algorithm>
#include <thread>
#include <utility>

#include "core/platform/device.h"
#include "core/scenes/overlay_scenes.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/state_behaviour_manager.h"
#include "start/start_manager.h"
#include "ui/animation/ui_animation.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using Seconds = std::chrono::duration<double>;

// Most frames need less without drawing. A wait for time, as scripts have them, then leaves the processor alone.
constexpr double loadingFrame = 0.001;

double UsualFrame() { return 1.0 / std::max(TheDevice().targetFrameRate, 1); }

// Until the first scene is asked for, but for the player's answers.
bool IsStarting() {
    const auto* changer = SceneChangeManager::Find();
    const auto* start = StartManager::Find();
    if (!start) return !changer;
    if (changer && changer->isChanging()) return false;
    const auto* dialog = StartDialogMessageManager::Find();
    return !(dialog && dialog->isActive());
}

// At the end of a fade or of a dialog's clips, and while the states of a screen wait for one another and no panel is on
// its way. In a battle, figures move meanwhile.
bool IsHandingOver(const SceneChangeManager& changer) {
    if (UIAnimation::IsAnyMoving()) return false;
    if (changer.isFade()) return changer.fadeRange() == 1;
    if (const auto* dialog = DialogMessageManager::Find(); dialog && dialog->isAnimation()) return true;
    return StateBehaviourManager::IsAnyChanging() && !IsOverlayLoaded(eSceneType::Battle);
}

bool IsLoading() {
    const auto* changer = SceneChangeManager::Find();
    return IsStarting() || (changer && (changer->IsDark() || IsHandingOver(*changer)));
}

}  // namespace

double FramePacer::LengthOf(double usualFrame) { return IsLoading() ? std::min(usualFrame, loadingFrame) : usualFrame; }

double FramePacer::WaitForNext() {
    const Seconds frame(LengthOf(UsualFrame()));
    std::this_thread::sleep_until(m_Began + std::chrono::duration_cast<Clock::duration>(frame));
    const auto now = Clock::now();
    return Seconds(now - std::exchange(m_Began, now)).count();
}

bool FramePacer::IsPictureDue() {
    if (IsLoading() && m_Began - m_Drawn < Seconds(UsualFrame())) return false;
    m_Drawn = m_Began;
    return true;
}
