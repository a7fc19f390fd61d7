#include "rig/game_test.h"

#include "core/audio/play_sound.h"
#include "rig/good_layout.h"

GameTest::GameTest() { FailOnWarnings(IsOrdinarySoundWarning); }

void GameTest::ExpectGoodLayout() {
    Settle();
    const Language language = CurrentLanguage();
    ExpectGoodLayoutInEveryWindow([this] { Frames(1); });
    SetCurrentLanguage(language);
}
