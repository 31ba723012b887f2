/*
 * Forwards the consent choices to the Java method updateGoogleConsentModeV2 of PlatformUtilities,
 * which takes a Map and returns nothing.
 */
#include "Classes/platform/GDPRConsentHelper.h"

#include "engine/device/Java.h"

GDPRConsentHelper& GDPRConsentHelper::getInstance() {
    static GDPRConsentHelper instance;
    return instance;
}

void GDPRConsentHelper::updateGoogleConsentModeV2(const std::map<std::string, bool>& choices) {
    engine::java::callVoid("PlatformUtilities", "updateGoogleConsentModeV2", "(Ljava/util/Map;)V", choices);
}
