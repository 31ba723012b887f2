#include "desktop/TestLogin.h"

#include "desktop/PhonePopup.h"
#include "engine/core/Core.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"

namespace desktop {

namespace {

constexpr const char* javaClass = "FacebookNativeHelperInJava";

// The names of the simulated accounts.
constexpr const char* robin = "Robin";
constexpr const char* alex = "Alex";

// Contains the name of the account that is signed in. Earlier versions had only the first one, and left the file empty.
std::string sessionFile() {
    return engine::files::writablePath() + "test_login";
}

} // namespace

void TestLogin::ask() {
    engine::onMainThread([] {
        PhonePopup::ask("TEST LOGIN", "These social accounts are made up. Nothing leaves this machine.",
                        {"Cancel", alex, robin}, [](const std::string& button) {
                            const bool agreed = button == alex || button == robin;
                            if (agreed)
                                engine::files::writeText(sessionFile(), button);
                            engine::java::deliver(javaClass, "nativeOnLogin", agreed, agreed ? "" : "cancelled");
                        });
    });
}

bool TestLogin::isLoggedIn() {
    return engine::files::exists(sessionFile());
}

void TestLogin::logOut() {
    engine::files::removeFile(sessionFile());
}

void TestLogin::tellProfile() {
    // The ids are so short that the game doesn't request profile pictures for them.
    const bool isAlex = engine::files::readText(sessionFile()) == alex;
    engine::java::deliver(javaClass, "nativeOnAPI", "/me",
                          isAlex ? R"({"id":"T02","name":"Alex"})" : R"({"id":"T01","name":"Robin"})");
}

} // namespace desktop
