/*
 * Asks the Java class PlatformUtilities for facts about the device through two small helpers, one
 * for text and one for booleans. Nothing is cached, so each question is a fresh call into Java.
 */
#include "app_core/PlatformUtilities.h"

#include "engine/device/Java.h"
#include "engine/store/Store.h"

namespace {

constexpr const char* javaClass = "PlatformUtilities";

std::string askText(const char* method) {
    // The signature means no arguments and a String result; it must match the Java method exactly.
    return engine::java::call<std::string>(javaClass, method, "()Ljava/lang/String;", "");
}

bool askBool(const char* method) {
    return engine::java::call<bool>(javaClass, method, "()Z", false);
}

} // namespace

std::string PlatformUtilities::getDeviceId1() {
    return askText("getDeviceId1");
}

std::string PlatformUtilities::getBillingCountryLocale() {
    return askText("getBillingCountryLocale");
}

bool PlatformUtilities::isConnectedToInternet() {
    return askBool("isConnectedToInternet");
}

bool PlatformUtilities::isConnectionFast() {
    // The Java method is named differently from this one, so keep the string when renaming.
    return askBool("isConnectedFast");
}

std::string PlatformUtilities::getReferralCodeFromPlaystore() {
    return askText("getReferralCodeFromPlaystore");
}

void PlatformUtilities::clearAllUserPreferences() {
    engine::java::callVoid(javaClass, "clearAllPreferences", "()V");
    engine::dropStore();
}
