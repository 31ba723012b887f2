/*
 * Routes the game's social sign-in to TestLogin. Only the question whether the player is logged in
 * is answered directly; the other methods return an empty value.
 */
#include "desktop/TestLogin.h"
#include "desktop/java/Answers.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "FacebookNativeHelperInJava";

constexpr Answer answers[] = {
    {"loginWithReadPermissions",
     [](const Arguments&) -> Value {
         TestLogin::ask();
         return {};
     }},
    {"isLoggedIn", [](const Arguments&) -> Value { return TestLogin::isLoggedIn(); }},
    {"logout",
     [](const Arguments&) -> Value {
         // Deleting all data in Phone.cpp logs out through this same call.
         TestLogin::logOut();
         return {};
     }},
    {"callMyGraphAPI",
     [](const Arguments&) -> Value {
         TestLogin::tellProfile();
         return {};
     }},
};

} // namespace

void answerForSocialLogin() {
    answerAll(className, answers);
}

} // namespace desktop
