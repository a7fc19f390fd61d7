#include "core/platform/set_system_ui_visibility.h"

#include <utility>

#include "core/platform/device.h"

namespace {

constexpr int immersiveFullScreen = 4102;  // sticky, full screen, no navigation
constexpr int barsBySwipe = 2;             // they show for a moment after a swipe from the edge
constexpr int firstLevelWithBehavior = 30;

// The values last sent: each is sent once.
int m_SystemUiVisibilityValue = 0, m_SystemBarsBehaviorValue = 0;

}  // namespace

void SetSystemUiVisibility::SetParam() {
    GetSdkInt() < firstLevelWithBehavior ? setSystemUiVisibility(immersiveFullScreen)
                                         : setSystemBarsBehavior(barsBySwipe);
}

int SetSystemUiVisibility::GetSdkInt() { return TheDevice().systemLevel; }

void SetSystemUiVisibility::setSystemUiVisibility(int value) {
    if (std::exchange(m_SystemUiVisibilityValue, value) != value) TheDevice().SetSystemUiVisibility(value);
}

void SetSystemUiVisibility::setSystemBarsBehavior(int value) {
    if (std::exchange(m_SystemBarsBehaviorValue, value) != value) TheDevice().HideSystemBars(value);
}
