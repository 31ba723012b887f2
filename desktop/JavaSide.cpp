#include "desktop/JavaSide.h"

#include "Classes/ui/popups/ComingSoon.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

namespace desktop {

namespace {

namespace java = engine::java;
using java::Arguments;
using java::Value;

constexpr const char* utilities = "PlatformUtilities";
constexpr const char* billing = "PurchaseNativeHelperInJava";
constexpr const char* socialLogin = "FacebookNativeHelperInJava";

std::atomic<bool> backendRuns{false};

bool hasNetwork() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0)
        return false;
    bool found = false;
    for (const ifaddrs* one = all; one && !found; one = one->ifa_next)
        found = one->ifa_addr && one->ifa_addr->sa_family == AF_INET && (one->ifa_flags & IFF_UP) &&
                !(one->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return found;
}

Value isConnected(const Arguments&) {
    return backendRuns || hasNetwork();
}

// The id is also the login's password, so it is as random as one and lies only in the player's folder.
Value deviceId(const Arguments&) {
    static const std::string id = [] {
        const std::string file = engine::files::writablePath() + "device_id";
        std::string known = engine::files::readText(file);
        if (known.size() == 32)
            return known;
        known.clear();
        for (int i = 0; i < 4; ++i) {
            char part[9];
            std::snprintf(part, sizeof part, "%08x", engine::deviceRandom());
            known += part;
        }
        engine::files::writeText(file, known);
        return known;
    }();
    return id;
}

// "en_IN", or only the country.
std::string locale(bool countryOnly) {
    std::string found = countryOnly ? "" : "en_US";
    if (SDL_Locale* all = SDL_GetPreferredLocales()) {
        const std::string country = all->country ? all->country : "";
        if (countryOnly)
            found = country;
        else if (all->language)
            found = std::string(all->language) + (country.empty() ? "" : "_" + country);
        SDL_free(all);
    }
    return found;
}

void openInBrowser(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        engine::log("desktop: only web pages can be opened here");
        return;
    }
    const char* arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        engine::log("desktop: no browser found");
}

// The store: one question, and nothing is charged.
Value purchase(const Arguments& given) {
    const std::string product = std::get<std::string>(given.at(0));
    engine::onMainThread([product] {
        const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "Cancel"},
                                                    {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, "Buy"}};
        const std::string question = "Buy " + product + "? Nothing is charged on this machine.";
        const SDL_MessageBoxData box{
            SDL_MESSAGEBOX_INFORMATION, nullptr, "Store", question.c_str(), 2, buttons, nullptr};
        int chosen = 0;
        const bool bought = SDL_ShowMessageBox(&box, &chosen) == 0 && chosen == 1;
        java::deliver(billing, "nativeOnPayResult2", int32_t{bought ? 0 : 1}, product, "", "", "desktop", "");
    });
    return true;
}

} // namespace

void answerForJava() {
    engine::setUrlOpener(openInBrowser);

    const std::pair<const char*, Value (*)(const Arguments&)> answers[] = {
        {"getDeviceId1", deviceId},
        {"isConnectedToInternet", isConnected},
        {"isConnectedFast", isConnected},
        {"isConnectedToWifi", isConnected},
        {"isAppInstalled", [](const Arguments&) -> Value { return false; }},
        // The desktop sends nothing to anybody, so nobody is asked for his consent.
        {"isGDPRUser", [](const Arguments&) -> Value { return int32_t{0}; }},
        {"getDeviceLocale", [](const Arguments&) -> Value { return locale(false); }},
        {"getSimCountry", [](const Arguments&) -> Value { return locale(true); }},
        {"getBillingCountryLocale", [](const Arguments&) -> Value { return locale(true); }},
        {"hasNotificationPermission", [](const Arguments&) -> Value { return true; }},
        {"shareTextWithShareIntent",
         [](const Arguments& given) -> Value {
             SDL_SetClipboardText(std::get<std::string>(given.at(0)).c_str());
             return {};
         }},
        {"sendToBack",
         [](const Arguments&) -> Value {
             engine::onMainThread([] { engine::quit(); });
             return {};
         }},
        {"clearAllPreferences",
         [](const Arguments&) -> Value {
             engine::store().wipe();
             return {};
         }},
    };
    for (const auto& [method, answer] : answers)
        java::answer(utilities, method, answer);

    // Nobody can sign in from here yet, and the player hears so at once instead of waiting for an answer.
    java::answer(socialLogin, "loginWithReadPermissions", [](const Arguments&) -> Value {
        engine::onMainThread([] {
            ActivityIndicator::hide();
            sayComingSoon();
        });
        return {};
    });

    java::answer(billing, "initIAP", [](const Arguments&) -> Value { return true; });
    java::answer(billing, "purchase", purchase);
}

void setBackendRunning(bool running) {
    backendRuns = running;
}

} // namespace desktop
