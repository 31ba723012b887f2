/*
 * Connects the game with the Java class that performs the social login. Requests go to Java and
 * return without a result; the answers come back later through the callbacks that the constructor
 * registers. They are moved to the main thread before they reach the listener. isLoggedIn() is
 * different, as it gets its answer directly from the call.
 */
#include "Classes/platform/FacebookNativeHelper.h"

#include "Classes/platform/ZvFacebookListener.h"
#include "engine/core/Core.h"
#include "engine/device/Java.h"

namespace java = engine::java;

namespace {

constexpr const char* javaClass = "FacebookNativeHelperInJava";

} // namespace

FacebookNativeHelper& FacebookNativeHelper::getInstance() {
    static FacebookNativeHelper instance;
    return instance;
}

FacebookNativeHelper::FacebookNativeHelper() {
    const auto answer = [this](const char* name, void (ZvFacebookListener::*event)(bool, const std::string&)) {
        // The signature stands for a boolean and a string, in the order in which they are read
        // below, and must match the Java declaration. `event` is copied, because the callback
        // outlives the constructor.
        java::receive(javaClass, name, "(ZLjava/lang/String;)V", [this, event](const java::Arguments& given) {
            tell(event, std::get<bool>(given.at(0)), std::get<std::string>(given.at(1)));
        });
    };
    answer("nativeOnLogin", &ZvFacebookListener::onLogin);
    answer("nativeOnPermission", &ZvFacebookListener::onPermission);
    java::receive(javaClass, "nativeOnAPI", "(Ljava/lang/String;Ljava/lang/String;)V",
                  [this](const java::Arguments& given) {
                      // Both strings are copied into the task, since it runs after this callback
                      // may have returned.
                      engine::onMainThread([this, path = std::get<std::string>(given.at(0)),
                                            response = std::get<std::string>(given.at(1))] {
                          if (listener)
                              listener->onAPI(path, response);
                      });
                  });
}

void FacebookNativeHelper::tell(void (ZvFacebookListener::*event)(bool, const std::string&), bool flag,
                                const std::string& text) {
    engine::onMainThread([this, event, flag, text] {
        // The listener is checked when the task runs, not when the answer arrives, so an answer
        // without a listener is dropped. The call goes through the member pointer to the
        // listener's own override.
        if (listener)
            (listener->*event)(flag, text);
    });
}

void FacebookNativeHelper::loginWithReadPermissions(const std::string& permission) {
    engine::log("FacebookNativeHelper:: loginWithReadPermissions");
    java::callVoid(javaClass, "loginWithReadPermissions", "(Ljava/lang/String;)V", permission);
}

void FacebookNativeHelper::logout() {
    engine::log("FacebookNativeHelper:: logout");
    java::callVoid(javaClass, "logout", "()V");
}

bool FacebookNativeHelper::isLoggedIn() {
    return java::call<bool>(javaClass, "isLoggedIn", "()Z", false);
}

void FacebookNativeHelper::callMyGraphAPI() {
    engine::log("FacebookNativeHelper:: callMyGraphAPI");
    java::callVoid(javaClass, "callMyGraphAPI", "()V");
}
