#include "Classes/platform/FacebookNativeHelper.h"
#include "Classes/server/BotDetails.h"
#include "Classes/shell/GameApp.h"
#include "Classes/store/PurchaseNativeHelper.h"
#include "app_core/settings/PlatformUtilities.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"

#include <SDL.h>

namespace {

// Lets Java call the game as soon as the library is loaded. If the system has ended the app during the social login or
// a purchase, Java reports the result before it starts the game.
[[maybe_unused]] const bool isListening = [] {
    FacebookNativeHelper::getInstance();
    PurchaseNativeHelper::getInstance();
    PlatformUtilities::listenToJava();
    return true;
}();

} // namespace

// Starts the game on a phone. SDL's Java activity calls this function on a thread of its own. The arguments, which the
// activity's getArguments() returns, are the folder for the player's data and that of the packaged files.
extern "C" DECLSPEC int SDL_main(int count, char** arguments) {
    if (count != 3)
        return 1;
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    // Otherwise, the back key would end the game instead of closing a popup.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // For engine::vibrate.
    SDL_InitSubSystem(SDL_INIT_HAPTIC);
    GameApp::setFolders(arguments[1], arguments[2]);
    engine::files::removeTemporaryFiles(arguments[1]);
    // Add these bots before the game adds its guests, since all get their user ids in turn, and the backend knows them
    // by these ids.
    BotDetails::getIns().readBotDetailsFromData(engine::files::readText("bots.json"), false, 0);
    engine::setUrlOpener([](const std::string& address) { SDL_OpenURL(address.c_str()); });
    GameApp app;
    const int result = engine::runApp(app);
    // A phone keeps the process for the next start, which would find this one's managers and threads. So end it. What
    // the player did is already saved.
    std::_Exit(result);
}
