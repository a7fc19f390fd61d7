#include "script/full_tap_plate_controller.h"

#include <utility>

#include "core/audio/play_sound.h"

void FullTapPlate_Controller::SetActive(bool flag, GlobalDefine::CallbackDefault callback) {
    m_OnTap = std::move(callback);
    image->takesTouches = flag;
}

void FullTapPlate_Controller::OnTap() {
    if (!m_OnTap) return;
    PlaySound(Sound::confirm);
    std::exchange(m_OnTap, {})();
}
