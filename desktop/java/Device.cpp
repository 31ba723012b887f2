#include "desktop/JavaSide.h"
#include "desktop/java/Answers.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

std::atomic<bool> backendRuns{false};

constexpr size_t deviceIdSize = 32;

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

// Returns this device's permanent id. It is also the password of the account, so it is random and stored only in the
// player's folder.
Value deviceId(const Arguments&) {
    static const std::string id = [] {
        const std::string file = engine::files::writablePath() + "device_id";
        const std::string written = engine::files::readText(file);
        std::string known = written;
        // If the file is missing or damaged, use the copy in the preferences, since a new id would mean a new account.
        if (known.size() != deviceIdSize)
            known = engine::store().getString("device_id");
        if (known.size() != deviceIdSize) {
            known.clear();
            while (known.size() < deviceIdSize) {
                char part[9];
                std::snprintf(part, sizeof part, "%08x", engine::deviceRandom());
                known += part;
            }
        }
        if (known != written)
            engine::files::writeText(file, known);
        engine::store().setString("device_id", known);
        engine::store().flush();
        return known;
    }();
    return id;
}

// Returns a locale such as "en_IN", or only its country.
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

constexpr Answer answers[] = {
    {"getDeviceId1", deviceId},
    {"isConnectedToInternet", isConnected},
    {"isConnectedFast", isConnected},
    {"isConnectedToWifi", isConnected},
    {"getDeviceLocale", [](const Arguments&) -> Value { return locale(false); }},
    {"getSimCountry", [](const Arguments&) -> Value { return locale(true); }},
    {"getBillingCountryLocale", [](const Arguments&) -> Value { return locale(true); }},
};

} // namespace

void answerForDevice() {
    answerAll(platformUtilities, answers);
}

void setBackendRunning(bool running) {
    backendRuns = running;
}

} // namespace desktop
