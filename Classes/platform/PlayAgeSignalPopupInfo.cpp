/*
 * Chooses the title, message, button and link for the popup about the player's age. The status
 * decides first, and the stored error matters only while the status is UNKNOWN. In that case the
 * error is looked up in a table, and one without a row gets the general message that the age
 * couldn't be verified.
 */
#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/settings/AppConfig.h"

using Error = EPlayAgeSignalErrorCode;
using Status = EAgeSignalsVerificationStatus;

namespace {

// PlayAgeSignalUIHelper passes these texts to translated() with their line breaks and replaces the
// breaks by spaces only afterwards. Changing a break therefore changes the text that is handed
// over for translation.
constexpr const char* notEligible =
    "This Google Play account is not eligible for this 18+ game in your\nregion. If you "
    "are above 18, update your Play account age\nsettings and restart the app.";
constexpr const char* notVerified = "Unable to verify age eligibility.";

constexpr const char* playStore = "https://play.google.com/store";
constexpr const char* playServices = "market://details?id=com.google.android.gms";

// A row may leave out the last two fields. NETWORK_ERROR does, so its button says "OK" and its
// empty link opens nothing. Empty and null differ here: only null is replaced by a store page.
struct ErrorText {
    Error code;
    const char* title;
    const char* message;
    const char* button = "OK";
    // The page that the button opens. Null means this app's page in the store.
    const char* url = "";
};
// The search runs from the top and stops at the first match, so a second row with the same code
// would have no effect.
constexpr ErrorText errorTexts[] = {
    {Error::API_NOT_AVAILABLE, "Update Google Play Store",
     "Your device's Play Store application version is out of date.\nTap your Profile Icon -> Settings -> About, and "
     "tap "
     "'Update Play Store'.",
     "Enable Services", playStore},
    {Error::PLAY_STORE_VERSION_OUTDATED, "Update Google Play Store",
     "Your device's Play Store application version is out of date.\nTap your Profile Icon -> Settings -> About, and "
     "tap "
     "'Update Play Store'.",
     "Enable Services", playStore},
    {Error::PLAY_STORE_NOT_FOUND, "Google Play Required",
     "This application relies on the Google Play infrastructure to\nsafely execute player age-gating rules.Tap your "
     "\nProfile Icon -> Settings -> About, and tap 'Update Play Store'.",
     "Enable Services", playStore},
    {Error::NETWORK_ERROR, "Connection Error",
     "We couldn't connect to the validation servers. Please check\nyour internet connection or Wi-Fi settings and try "
     "again."},
    {Error::PLAY_SERVICES_NOT_FOUND, "Play Services Missing",
     "This app requires Google Play Services to securely verify\nadult player access.Please enable or install Google "
     "Play\nServices on your device.",
     "Enable Services", playServices},
    {Error::CANNOT_BIND_TO_SERVICE, "System Busy",
     "Your device's background services failed to respond in time.\nPlease clear your background apps or restart the "
     "application."},
    {Error::INTERNAL_ERROR, "System Busy",
     "Your device's background services failed to respond in time.\nPlease clear your background apps or restart the "
     "application."},
    {Error::PLAY_SERVICES_VERSION_OUTDATED, "Update Google Play Services",
     "A secure connection to system compliance filters couldn't be\nestablished. Please update Google Play Services to "
     "continue playing.",
     "Update Now", playServices},
    {Error::CLIENT_TRANSIENT_ERROR, "Verification Delayed",
     "A temporary system bottleneck occurred while running\ncompliance checks."},
    {Error::SDK_VERSION_OUTDATED, "Update Required",
     "An essential security update is required to verify age compliance\nprotocols before you can enter the "
     "lobby.Please update your\napp to the latest version",
     "Update App", nullptr},
};

} // namespace

PlayAgeSignalPopupInfo PlayAgeSignalManager::getCurrentPopupInfo(const std::string& defaultTitle) const {
    const Status known = getEffectiveStatus();
    // This relies on the order of the enumerators: NOT_FETCHED_YET must stay the lowest valid
    // status and DECLARED the highest. A value outside that range counts as unverified.
    if (known < Status::NOT_FETCHED_YET || known > Status::DECLARED)
        return {defaultTitle, notVerified};
    // The status is known here, so an error left in `error` is ignored. If the status doesn't
    // block the player, the message is empty and only the default title remains.
    if (known != Status::UNKNOWN)
        return {defaultTitle, shouldBlockAccessForStatus(known, getEffectiveAgeLower()) ? notEligible : ""};
    // A null link must be replaced before it reaches the result, because a string can't be built
    // from a null pointer.
    for (const ErrorText& text : errorTexts)
        if (text.code == error)
            return {text.title, text.message, text.button, text.url ? text.url : AppConfig::Ins().google_playstore_url};
    return {defaultTitle, notVerified};
}
