#include "desktop/TestLogin.h"

#include "desktop/PhonePopup.h"
#include "engine/core/Core.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"

namespace desktop {

namespace {

constexpr const char* javaClass = "FacebookNativeHelperInJava";
constexpr const char* logIn = "Log in";

// The simulated account. Its id is so short that the game doesn't request a profile picture for it.
constexpr const char* profile = R"({"id":"T01","name":"Robin"})";

std::string sessionFile() {
    return engine::files::writablePath() + "test_login";
}

} // namespace

void TestLogin::ask() {
    engine::onMainThread([] {
        PhonePopup::ask("TEST LOGIN", "This social account is made up. Nothing leaves this machine.", {"Cancel", logIn},
                        [](const std::string& button) {
                            const bool agreed = button == logIn;
                            if (agreed)
                                engine::files::writeText(sessionFile(), "");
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
    engine::java::deliver(javaClass, "nativeOnAPI", "/me", profile);
}

} // namespace desktop
