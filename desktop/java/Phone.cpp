/*
 * Covers what the game asks of the phone around itself: opening addresses, store reviews, consent,
 * leaving the app and wiping its data. Addresses arrive through the engine's URL opener, the rest
 * through answers by method name. Store pages are simulated by StorePages, while web pages go to
 * the user's real browser.
 */
#include "desktop/StorePages.h"
#include "desktop/TestLogin.h"
#include "desktop/TestStore.h"
#include "desktop/java/Answers.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/store/Store.h"
#include "zvui/ToastUtils.h"

#include <SDL.h>
#include <spawn.h>

extern char** environ;

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

std::atomic<bool> needsConsent{false};

void openPage(const std::string& address) {
    // Must come before the check for web pages, which would turn a "market:" address away.
    if (address.starts_with("market:"))
        return StorePages::open(StorePages::packageIn(address));
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        engine::log("desktop: cannot open \"%s\", since it is not a web page", address.c_str());
        return;
    }
    // Without a screen nobody would see the browser, so only show the address.
    const char* driver = SDL_GetCurrentVideoDriver();
    // The driver is null while SDL's video isn't initialized, and a string_view must not be made
    // from null. The lambda holds its own copy of the address, since it may run after this
    // function has returned.
    if (driver && std::string_view(driver) == "offscreen")
        return engine::onMainThread([address] { zvui::ToastUtils::show(address); });
    // The list must end with null. No shell reads the address, so characters such as & in a query
    // need no quoting.
    const char* arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t child = 0;
    // posix_spawnp returns an error number instead of -1, so anything but 0 is a failure.
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        engine::warn("desktop: cannot run xdg-open, which opens the browser");
}

constexpr Answer answers[] = {
    {"isAppInstalled",
     [](const Arguments& given) -> Value { return StorePages::isInstalled(std::get<std::string>(given.at(0))); }},
    {"triggerGooglePlayInAppReview",
     [](const Arguments&) -> Value {
         StorePages::openReview();
         return {};
     }},
    {"openGooglePlayStoreReviewPage",
     [](const Arguments&) -> Value {
         StorePages::openReview();
         return {};
     }},
    // The desktop sends no data to anybody, so by default it needs no consent.
    {"isGDPRUser", [](const Arguments&) -> Value { return int32_t{needsConsent ? 1 : 0}; }},
    {"sendToBack",
     [](const Arguments&) -> Value {
         engine::onMainThread([] { engine::quit(); });
         return {};
     }},
    {"clearAllPreferences",
     [](const Arguments&) -> Value {
         engine::store().wipe();
         // Orders and login are reset through their own classes, in addition to the wiped store.
         TestStore::getInstance().forgetOrders();
         TestLogin::logOut();
         return {};
     }},
};

} // namespace

void answerForPhone(bool asksForConsent) {
    needsConsent = asksForConsent;
    engine::setUrlOpener(openPage);
    answerAll(platformUtilities, answers);
}

} // namespace desktop
