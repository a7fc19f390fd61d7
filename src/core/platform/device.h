#pragma once

#include <string_view>

#include "engine/base/objects/port.h"

// What the game asks of the machine it runs on. The program connects its window; tests and tools leave it out.
struct Device {
    int targetFrameRate = 30;                   // kept by the program's loop
    Port<void(int refreshes)> SetVerticalSync;  // 0: never waits
    Port<void(float scale)> SetPictureScale;    // below 1 the picture has fewer pixels than the window

    Port<bool()> isJapanese;  // its own language

    int systemLevel = -1;                         // of phones
    Port<void(int flags)> SetSystemUiVisibility;  // phones below level 30
    Port<void(int behavior)> HideSystemBars;      // from level 30 on

    // Waits for the display only at 30 and 60 frames a second. VerticalSync returns the count last set.
    void SetVerticalSyncFor(int frameRate);
    int VerticalSync() const { return m_VerticalSync; }

    // In the player's browser; only https addresses.
    static bool OpenAddress(std::string_view address);

private:
    int m_VerticalSync = 0;
};

Device& TheDevice();
