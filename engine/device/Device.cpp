#include "engine/device/Device.h"

#include "engine/core/Core.h"
#include "engine/testing/Records.h"

#include <SDL.h>
#include <SDL_syswm.h>

namespace engine {

namespace {

std::atomic<void (*)(const std::string&)> opener{nullptr};

// If the desktop has no D-Bus service for it, SDL suspends the X server's screen saver, but never resumes it. SDL's
// headers for phones don't know X servers.
void resumeScreenSaver() {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo window;
    SDL_VERSION(&window.version);
    if (!SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &window) || window.subsystem != SDL_SYSWM_X11)
        return;
    static void* const suspend = SDL_LoadFunction(SDL_LoadObject("libXss.so.1"), "XScreenSaverSuspend");
    if (suspend)
        reinterpret_cast<void (*)(Display*, int)>(suspend)(window.info.x11.display, 0);
#endif
}

} // namespace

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
    if (on) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
        resumeScreenSaver();
    }
}

void vibrate(float seconds) {
    testing::records::addVibration(seconds);
    // SDL lists a phone's own vibrator after those of game controllers.
    static SDL_Haptic* const vibrator = SDL_HapticOpen(SDL_NumHaptics() - 1);
    if (vibrator && SDL_HapticRumbleInit(vibrator) == 0)
        SDL_HapticRumblePlay(vibrator, 1, static_cast<Uint32>(seconds * 1000));
}

} // namespace engine
