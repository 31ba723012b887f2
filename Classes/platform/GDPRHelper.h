#pragma once

#include <cstdint>

// Whether the law on personal data holds for the player, and what he has said to it. Main thread only.
class GDPRHelper {
public:
    static GDPRHelper& getInstance();

    // Asks the device until it tells, and never again after that, also in later runs.
    void checkAndSetGDPRUserStatus();
    // 1 it holds, 0 it does not, -1 not known yet.
    int getGDPRUserStatus() const;
    bool isNonGDPRUser() const { return userStatus == 0; }

    static int getCurrentVersionOfGDPRForm() { return 1; }
    // The player has not answered the present form.
    bool isANewGDPRConsentForm() const;
    // Once in a run.
    bool shouldShowGDPRPopup() const;
    void setConsentPopupShown() { consentPopupShown = true; }

    // Advertisements.
    bool shouldInitAdmobSDKOnAppStart();
    bool shouldInitUnitySDKOnAppStart();
    bool shouldPersonalizeAdsForAdmob() const;
    bool shouldPersonalizeAdsForUnity() const;
    // 1 accepted, 0 refused, -1 never asked.
    int getAdConsentStatus() const;
    // 0 accepted, -1 refused or never asked.
    int getGeneralConsentStatus() const;
    void onPersonalizedAdsResponse(bool accepted);
    void onGeneralConsentResponse(bool accepted);

private:
    GDPRHelper() = default;
    bool mayPersonalize() const;

    int32_t userStatus = -1;
    int32_t generalConsentStatus = -1;
    int32_t adConsentStatus = -1;
    bool consentPopupShown = false;
};
