#pragma once

#include <cstdint>

// Whether the GDPR applies to the player, and what they have consented to. Main thread only.
class GDPRHelper {
public:
    static GDPRHelper& getInstance();

    // Asks the device whether the GDPR applies, until it's known. The result is stored permanently.
    void checkAndSetGDPRUserStatus();
    // Returns 1 if the GDPR applies, 0 if it doesn't, or -1 if that's not known yet.
    int getGDPRUserStatus() const;
    bool isNonGDPRUser() const { return userStatus == 0; }

    static int getCurrentVersionOfGDPRForm() { return 1; }
    // Returns true if the player hasn't answered the current version of the form.
    bool isANewGDPRConsentForm() const;
    // Returns whether the player must be asked for their consent now. Once the popup was shown, returns false until the
    // app is restarted.
    bool shouldShowGDPRPopup() const;
    void setConsentPopupShown() { consentPopupShown = true; }

    // Advertisements and consent
    bool shouldInitAdmobSDKOnAppStart();
    bool shouldInitUnitySDKOnAppStart();
    bool shouldPersonalizeAdsForAdmob() const;
    bool shouldPersonalizeAdsForUnity() const;
    // Returns the player's answer about personalised advertisements: 1 if accepted, 0 if refused, or -1 if never asked.
    int getAdConsentStatus() const;
    // Returns the player's answer about other uses of their data: 0 if accepted, or -1 if refused or never asked.
    // These numbers are stored on devices, so they can't be changed to those of getAdConsentStatus().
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
