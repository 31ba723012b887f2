#include "desktop/TestLogin.h"
#include "desktop/TestStore.h"
#include "desktop/java/Answers.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/store/Store.h"

#include <spawn.h>

extern char** environ;

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

void openInBrowser(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        engine::log("desktop: only web pages can be opened here");
        return;
    }
    const char* arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        engine::warn("desktop: no browser found");
}

constexpr Answer answers[] = {
    {"isAppInstalled", [](const Arguments&) -> Value { return false; }},
    // The desktop sends nothing to anybody, so nobody is asked for his consent.
    {"isGDPRUser", [](const Arguments&) -> Value { return int32_t{0}; }},
    {"hasNotificationPermission", [](const Arguments&) -> Value { return true; }},
    {"sendToBack",
     [](const Arguments&) -> Value {
         engine::onMainThread([] { engine::quit(); });
         return {};
     }},
    {"clearAllPreferences",
     [](const Arguments&) -> Value {
         engine::store().wipe();
         TestStore::getInstance().forgetOrders();
         TestLogin::logOut();
         return {};
     }},
};

} // namespace

void answerForPhone() {
    engine::setUrlOpener(openInBrowser);
    answerAll(platformUtilities, answers);
}

} // namespace desktop
