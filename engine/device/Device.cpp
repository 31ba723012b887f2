#include "engine/device/Device.h"

#include "engine/core/Core.h"
#include "engine/testing/Records.h"

#include <SDL.h>

namespace engine {

namespace {
std::atomic<void (*)(const std::string&)> opener{nullptr};
}

std::string appVersion() {
    return "3.2.5";
}

void openUrl(const std::string& address) {
    testing::records::addOpenedUrl(address);
    if (auto open = opener.load())
        open(address);
}

void setUrlOpener(void (*open)(const std::string& address)) {
    opener = open;
}

void keepScreenOn(bool on) {
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

void vibrate(float seconds) {
    testing::records::addVibration(seconds);
}

} // namespace engine
