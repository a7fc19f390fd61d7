#include "core/platform/device.h"

#include <SDL.h>
#include <string>

#include "engine/base/text/log.h"

Device& TheDevice() {
    static Device device;
    return device;
}

void Device::SetVerticalSyncFor(int frameRate) {
    m_VerticalSync = frameRate == 60 ? 1 : frameRate == 30 ? 2 : 0;
    SetVerticalSync(m_VerticalSync);
}

bool Device::OpenAddress(std::string_view address) {
    if (!address.starts_with("https://")) {
        Log::Warning("No https address to open: \"{}\"", address);
        return false;
    }
    return SDL_OpenURL(std::string(address).c_str()) == 0;
}
