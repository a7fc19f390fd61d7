#include "rig/game_test.h"

#include <utility>

#include "core/audio/play_sound.h"
#include "engine/base/storage/preferences.h"
#include "rig/good_layout.h"

GameTest::GameTest() {
    FailOnWarnings(IsOrdinarySoundWarning);
    SoundLog().clear();
}

// The play time in it makes each save differ.
bool GameTest::TakeAutoSave() {
    const std::string before = std::exchange(m_AutoSave, Preferences::Current().Get("vorna_quorvellane_11"));
    return m_AutoSave != before;
}

void GameTest::ExpectGoodLayout() {
    Settle();
    const Language language = CurrentLanguage();
    ExpectGoodLayoutInEveryWindow([this] { Frames(1); });
    SetCurrentLanguage(language);
}
