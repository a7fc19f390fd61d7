#include "core/audio/play_sound.h"

#include "core/audio/sound_manager.h"

void PlaySound(SELabel sound) {
    if (auto* sounds = SoundManager::Find()) sounds->PlaySE(sound);
}

bool IsOrdinarySoundWarning(std::string_view line) {
    return line.starts_with("同音スキップ") || line.starts_with("同音後優先") ||
           line.starts_with("Add SoundObject Count") || line == "Set BGMLabel is ChangeDouble";
}
