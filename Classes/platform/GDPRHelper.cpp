/*
 * Decides from the GDPR status and the stored answers whether the advertisement SDKs may start and
 * whether advertisements may be personalised. The three statuses start at -1 and are filled by
 * checkAndSetGDPRUserStatus(). The methods about starting an SDK call it themselves, but those
 * about personalising and shouldShowGDPRPopup() rely on an earlier call and return false until the
 * user status is known.
 */
#include "Classes/platform/GDPRHelper.h"

#include "Classes/platform/GDPRConsentManager.h"
#include "app_core/events/FutureEvent.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

// A known status is kept, so the preferences are read only while it's -1.
void readIfUnknown(int32_t& status, const char* key) {
    if (status == -1)
        status = GameUserPreferences::Inst().getIntegerForKey(key, -1);
}

bool logged(const char* question, bool answer) {
    engine::log("%s returning %s", question, answer ? "true" : "false");
    return answer;
}

} // namespace

GDPRHelper& GDPRHelper::getInstance() {
    static GDPRHelper instance;
    return instance;
}

void GDPRHelper::checkAndSetGDPRUserStatus() {
    readIfUnknown(userStatus, GDPR_USER_STATUS);
    if (userStatus == -1) {
        userStatus = PlatformUtilities::isGDPRUser();
        // An unknown result isn't stored, so the next call asks the device again.
        if (userStatus != -1)
            GameUserPreferences::Inst().setIntegerForKey(GDPR_USER_STATUS, userStatus);
        engine::log("checkAndSetGDPRUserStatus = 4, status= %d", userStatus);
    }
    readIfUnknown(adConsentStatus, GDPR_AD_CONSENT_STATUS);
    readIfUnknown(generalConsentStatus, GDPR_GENERAL_CONSENT_STATUS);
}

int GDPRHelper::getGDPRUserStatus() const {
    return userStatus;
}

int GDPRHelper::getGeneralConsentStatus() const {
    return generalConsentStatus;
}

int GDPRHelper::getAdConsentStatus() const {
    return adConsentStatus;
}

bool GDPRHelper::isANewGDPRConsentForm() const {
    const auto record = GDPRConsentManager::getInstance().getRecord();
    return !record || record->getIntegerFromMap(GDPRConsentManager::formVersion, -1) != getCurrentVersionOfGDPRForm();
}

bool GDPRHelper::shouldShowGDPRPopup() const {
    return !consentPopupShown && userStatus == 1 && isANewGDPRConsentForm();
}

bool GDPRHelper::shouldInitAdmobSDKOnAppStart() {
    checkAndSetGDPRUserStatus();
    // For the general consent 0 means accepted, so both branches compare with 0 for different
    // reasons. An unknown user status gives false.
    return logged("shouldInitAdmobSDKOnAppStart", userStatus == 1 ? generalConsentStatus == 0 : userStatus == 0);
}

bool GDPRHelper::shouldInitUnitySDKOnAppStart() {
    checkAndSetGDPRUserStatus();
    // Players to whom the GDPR applies get false here, whatever they have answered.
    return logged("shouldInitUnitySDKOnAppStart", userStatus == 0);
}

bool GDPRHelper::mayPersonalize() const {
    return userStatus == 1 ? adConsentStatus == 1 : userStatus == 0;
}

bool GDPRHelper::shouldPersonalizeAdsForAdmob() const {
    return logged("shouldPersonalizeAdsForAdmob", mayPersonalize());
}

bool GDPRHelper::shouldPersonalizeAdsForUnity() const {
    return logged("shouldPersonalizeAdsForUnity", mayPersonalize());
}

void GDPRHelper::onPersonalizedAdsResponse(bool accepted) {
    adConsentStatus = accepted ? 1 : 0;
    GameUserPreferences::Inst().setIntegerForKey(GDPR_AD_CONSENT_STATUS, adConsentStatus);
}

void GDPRHelper::onGeneralConsentResponse(bool accepted) {
    // A refusal is stored as -1, the same as no answer, so later checks read it from the
    // preferences again and get the same result.
    generalConsentStatus = accepted ? 0 : -1;
    GameUserPreferences::Inst().setIntegerForKey(GDPR_GENERAL_CONSENT_STATUS, generalConsentStatus);
}
