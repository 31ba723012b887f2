/*
 * Decides whether to ask for feedback, and opens the form with the player's details filled in. The
 * server's configuration supplies the form's address and version, and two preferences remember the
 * last version for which the popup was shown and the last one for which the form was opened.
 * Raising the version on the server therefore makes both checks pass again.
 */
#include "app_core/settings/FeedbackFormManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"

using namespace GameUserPreferencesKeys;

namespace {

// The player is asked for feedback at the earliest five days after the first launch, and 20 minutes after the start of
// the session. Both times are in seconds.
constexpr int64_t minTimeSinceFirstLaunch = 432001;
// The comparison is strict, so a session of exactly 1200 seconds is still too short.
constexpr int64_t minSessionLength = 1200;

} // namespace

FeedbackFormManager& FeedbackFormManager::getInstance() {
    static FeedbackFormManager instance;
    return instance;
}

// All conditions must hold at once. Both remembered versions must be older than the current one,
// so either showing the popup or opening the form is enough to stop further requests for that
// version.
bool FeedbackFormManager::needFeedbackFromUser() const {
    const AppConfig& config = AppConfig::Ins();
    const int64_t firstLaunch = GameUserPreferences::getInstance().getFirstLaunchServerTimeStamp();
    return isEnabled() && getPreviousFeedbackSubmitVersion() < config.feed_back_form_version &&
           GameClock::secondsSince(firstLaunch) >= minTimeSinceFirstLaunch && !config.feed_back_form_url.empty() &&
           shouldOpenInternalPopup() && SessionVariables::getInstance().getSessionLength() > minSessionLength;
}

void FeedbackFormManager::onInternalPopupOpen() {
    GameUserPreferences::getInstance().setInt64ForKey(FEEDBACK_FORM_INTERNAL_POPUP_SHOWN_FORVERISON,
                                                      AppConfig::Ins().feed_back_form_version);
}

void FeedbackFormManager::openForm() {
    const AppConfig& config = AppConfig::Ins();
    std::string address = config.feed_back_form_url;
    // The form's address comes from the server, so check it.
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        engine::log("FeedbackFormManager: feed_back_form_url is not a web address: \"%s\"", address.c_str());
        // Nothing is recorded here, so the form doesn't count as submitted.
        return;
    }
    // Without a user ID of at least 1, both placeholders stay in the address, including
    // APPVERSION.
    if (const int64_t userId = UserDetailManager::localUserId(); userId >= 1) {
        address = Utils::replaceSubstring(address, "USERID", Utils::int64ToString(userId));
        address = Utils::replaceSubstring(address, "APPVERSION", Utils::intToString(config.appVersionCode));
    }
    engine::openUrl(address);
    // Opening the form already counts as submitting it.
    onFeedbackSubmit();
}

bool FeedbackFormManager::isEnabled() const {
    return GameClock::isServerTimeKnown() && AppConfig::Ins().feed_back_form_enabled;
}

// The default of -1 lets version 0 count as new for a player who hasn't seen the popup.
bool FeedbackFormManager::shouldOpenInternalPopup() const {
    return GameUserPreferences::getInstance().getInt64ForKey(FEEDBACK_FORM_INTERNAL_POPUP_SHOWN_FORVERISON, -1) <
           AppConfig::Ins().feed_back_form_version;
}

void FeedbackFormManager::onFeedbackSubmit() {
    GameUserPreferences::getInstance().setInt64ForKey(FEEDBACK_FORM_SUBMITTED_VERSION,
                                                      AppConfig::Ins().feed_back_form_version);
}

// Returns -1 if no form has been opened yet.
int64_t FeedbackFormManager::getPreviousFeedbackSubmitVersion() const {
    return GameUserPreferences::getInstance().getInt64ForKey(FEEDBACK_FORM_SUBMITTED_VERSION, -1);
}
