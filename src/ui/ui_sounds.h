#pragma once

#include "core/audio/sound_manager.h"
#include "tables/SELabel.h"

// The widgets' own key sounds; screens play theirs when they accept a tap.
inline void PlayKeySound(SELabel sound) {
    if (SoundManager::IsActive(false)) SoundManager::I()->PlaySE(sound);
}
