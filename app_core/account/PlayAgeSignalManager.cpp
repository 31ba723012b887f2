/*
 * Turns the app store's age response into two decisions, whether the player may play and whether
 * they may buy. A response arrives through a signal and fills the fields; it is also written to
 * the preferences, from which the constructor restores it at the next start, unless it is a
 * failure that would hide an earlier answer. A decision starts from the effective status, or from
 * the error if no status is known, and PlayAgeSignalPolicyConfig can override its default. The
 * public checks report a decision to the server when it differs from the last one stored for its
 * kind. checkAndFetchUserStatus decides whether the store is asked again.
 */
#include "app_core/account/PlayAgeSignalManager.h"

#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalActionTaken.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/account/PlayAgeSignalPolicyConfig.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;
using Action = EPlayAgeSignalActionTaken;
using Error = EPlayAgeSignalErrorCode;
using Status = EAgeSignalsVerificationStatus;

namespace {

// Purchase decisions are remembered apart from gameplay decisions, so that neither overwrites the
// other.
constexpr const char* lastPurchaseReport = "PLAY_AGE_SIGNAL_LAST_SUBMITTED_PURCHASE_SERVER_SIGNATURE";

// A DECLARED status is blocked by default if the lower end of its age range is below this.
constexpr int grownUp = 18;

// The store is asked for the player's age at most once in this many seconds.
constexpr int64_t pauseBetweenRequests = 30;
constexpr int64_t day = 86400; // seconds
// If the store's last response is less than a day old, a failed request is repeated at most this many times in one run
// of the app.
constexpr int maxFetchRetries = 1;

// Errors after which another attempt may succeed.
constexpr Error retryable[] = {
    Error::PLAY_STORE_NOT_FOUND,
    Error::NETWORK_ERROR,
    Error::PLAY_SERVICES_NOT_FOUND,
    Error::CANNOT_BIND_TO_SERVICE,
    Error::PLAY_STORE_VERSION_OUTDATED,
    Error::PLAY_SERVICES_VERSION_OUTDATED,
    Error::CLIENT_TRANSIENT_ERROR,
    Error::INTERNAL_ERROR,
    Error::NOT_LISTED,
};

// False for NO_ERROR too, so a response without an error and without a usable status is only
// requested again once it is a day old.
bool isRetryable(Error code) {
    return std::ranges::find(retryable, code) != std::end(retryable);
}

int stored(const char* key, int defaultValue) {
    return GameUserPreferences::Inst().getIntegerForKey(key, defaultValue);
}

// The caller picks what a missing preference means: NOT_FETCHED_YET for the fetch logic, UNKNOWN
// for decisions about access.
Status storedStatus(Status defaultStatus) {
    return Status{stored(PLAY_AGE_SIGNAL_USER_STATUS, static_cast<int>(defaultStatus))};
}

// A policy rule holds one action for both questions, so it has to be narrowed to the one being
// asked. PURCHASE_BANNED becomes ALLOWED here, because such a player may still play, and so does a
// number that matches no known action.
Action forPlay(Action action) {
    return action == Action::BLOCKED ? Action::BLOCKED : Action::ALLOWED;
}

// The counterpart of forPlay: BLOCKED also bans purchases, since a player who can't play can't buy
// either. Everything else but PURCHASE_BANNED allows them.
Action forPurchases(Action action) {
    return action == Action::BLOCKED || action == Action::PURCHASE_BANNED ? Action::PURCHASE_BANNED
                                                                          : Action::PURCHASE_ALLOWED;
}

} // namespace

// The instance is built at the first call, and its signal handlers are connected only from then
// on.
PlayAgeSignalManager& PlayAgeSignalManager::getInstance() {
    static PlayAgeSignalManager instance;
    return instance;
}

// Restores the last stored response, so that decisions can be made before the store answers in
// this run. Without one, the status is NOT_FETCHED_YET and both ages are -1, which stands for no
// age.
PlayAgeSignalManager::PlayAgeSignalManager()
    : status(storedStatus(Status::NOT_FETCHED_YET)),
      error(Error{stored(PLAY_AGE_SIGNAL_ERROR_CODE, static_cast<int>(Error::NOT_LISTED))}),
      lowerAge(stored(PLAY_AGE_SIGNAL_AGE_LOWER, -1)), upperAge(stored(PLAY_AGE_SIGNAL_AGE_UPPER, -1)) {
    initSignalsAndCallbacks();
    // The report has the form made by getPlayAgeSignalServerSignature, so "3|1" is sent as error 3
    // and action 1. A change to that form has to be made here too.
    ServerReports::getInstance().setTell(ServerReports::ageSignal, [](const std::string&, const std::string& report,
                                                                      const ServerReports::Answer& answer) {
        engine::log("submitPlayAgeSignalStatusToServer: submitting play age signal info on server!");
        const std::vector<std::string> parts = Utils::split(report, '|');
        ServerRestAPI::getInstance().submitPlayAgeSignalStatus(Utils::stringToInt(parts.front()),
                                                               Utils::stringToInt(parts.back()), answer);
    });
}

void PlayAgeSignalManager::initSignalsAndCallbacks() {
    resultConnection = SignalManager::onPlayAgeSignalResult.connect(
        [this](int userStatus, int ageLower, int ageUpper, int64_t approvalDate, const std::string& installId,
               int errorCode, int64_t fetchTimestamp) {
            engine::log("playageSignalTest : onPlayAgeSignalResult userStatus : %d", userStatus);
            engine::log("playageSignalTest : onPlayAgeSignalResult ageLower : %d", ageLower);
            engine::log("playageSignalTest : onPlayAgeSignalResult errorCode : %d", errorCode);
            checkAndUpdatePlayAgeSignalResultsOfUser(userStatus, ageLower, ageUpper, approvalDate, installId, errorCode,
                                                     fetchTimestamp);
        });
    policyConnection = SignalManager::onPlayAgeSignalPolicyConfigFromServer.connect(
        [](const std::string& json) { PlayAgeSignalPolicyConfig::updateFromServerJson(json); });
}

// The fields always take the new response, while the preferences may keep an older one. If
// DECLARED is stored and the store now returns UNKNOWN with NETWORK_ERROR, the status field
// becomes UNKNOWN but DECLARED stays stored, and getEffectiveStatus goes on returning DECLARED.
void PlayAgeSignalManager::checkAndUpdatePlayAgeSignalResultsOfUser(int userStatus, int ageLower, int ageUpper,
                                                                    int64_t mostRecentApprovalDate,
                                                                    const std::string& installId, int errorCode,
                                                                    int64_t fetchTimestamp) {
    status = Status{userStatus};
    error = Error{errorCode};
    lowerAge = ageLower;
    upperAge = ageUpper;

    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const GameUserPreferences::OneWrite together;
    // Has to be read before the status is overwritten below.
    const Status previous = storedStatus(Status::NOT_FETCHED_YET);
    // Stored even if the rest of the response is dropped below, so that checkAndFetchUserStatus
    // measures the age of the latest response, failed or not.
    preferences.setInt64ForKey(PLAY_AGE_SIGNAL_FETCHING_TIME_STAMP, fetchTimestamp);
    if (status != previous)
        engine::log("playageSignalTest : userprevious status = %d, userStaus = %d, errorcode = %d",
                    static_cast<int>(previous), userStatus, errorCode);

    // After an error, keep what is already known about the player.
    if (error != Error::NO_ERROR && status == Status::UNKNOWN && previous != Status::UNKNOWN &&
        previous != Status::NOT_FETCHED_YET)
        return;
    // These values are written together, so that the stored status, error and ages belong to the
    // same response.
    preferences.setIntegerForKey(PLAY_AGE_SIGNAL_USER_STATUS, userStatus);
    preferences.setIntegerForKey(PLAY_AGE_SIGNAL_ERROR_CODE, errorCode);
    preferences.setIntegerForKey(PLAY_AGE_SIGNAL_AGE_LOWER, ageLower);
    preferences.setIntegerForKey(PLAY_AGE_SIGNAL_AGE_UPPER, ageUpper);
    preferences.setInt64ForKey(PLAY_AGE_SIGNAL_MOST_RECENT_APPROVAL_DATE_STAMP, mostRecentApprovalDate);
    preferences.setStringForKey(PLAY_AGE_SIGNAL_INSTALL_ID, installId);
}

// Fetching the age signal

void PlayAgeSignalManager::checkAndFetchUserStatus() {
    const AppConfig& config = AppConfig::Ins();
    if (!config.isPlayAgeSignalEnabled())
        return;
    // A debug override skips the checks of the last response, but not the pause in
    // fetchUserStatus.
    if (config.qaInterfaceEnabled() && PlatformUtilities::hasPlayAgeSignalDebugOverride())
        return fetchUserStatus();
    // Uses the private getters instead of isGamePlayBlocked and isPurchaseBanned, because those
    // would also report to the server.
    const bool isBlocked = getGameplayAction() == Action::BLOCKED || getPurchaseAction() == Action::PURCHASE_BANNED;
    // A blocked player gets one request per run however new the stored response is.
    // lastFetchRequestTime is negative only until the first request.
    if (isBlocked && lastFetchRequestTime < 0)
        return fetchUserStatus();

    // After a failed request the field is UNKNOWN, but an earlier answer may still be stored, and
    // it counts here.
    const Status known = status == Status::UNKNOWN ? storedStatus(Status::NOT_FETCHED_YET) : status;
    const int64_t fetched = GameClock::getMoment(PLAY_AGE_SIGNAL_FETCHING_TIME_STAMP);
    const bool isOld = GameClock::secondsSince(fetched) >= day;
    if (known != Status::NOT_FETCHED_YET && known != Status::UNKNOWN) {
        // A known status is good for a day. At exactly 86400 seconds it is already old.
        if (!isOld)
            return;
    } else if (fetched >= 0) {
        // Only an update of the app or the phone fixes these errors.
        if (fetched > 0 && (error == Error::SDK_VERSION_OUTDATED || error == Error::API_NOT_AVAILABLE))
            return;
        // An old response leads to a new request unless its error can't be retried. A newer one
        // needs a retryable error and an unused retry: an hour after NETWORK_ERROR, the first call
        // finds a count of 0, raises it to 1 and asks, and the next call finds 1 >= 1 and returns.
        if (isOld ? error != Error::NO_ERROR && !isRetryable(error)
                  : !isRetryable(error) || fetchRetryCount >= maxFetchRetries)
            return;
        if (!isOld) {
            ++fetchRetryCount;
            return fetchUserStatus();
        }
    } else {
        return fetchUserStatus();
    }
    // Reached only when the last response is old, so the new request gets a retry of its own.
    fetchRetryCount = 0;
    fetchUserStatus();
}

// Drops the request if the last one is too recent: after a request at second 100, one at 129 is
// dropped and one at 130 goes through. Callers aren't told which of the two happened.
void PlayAgeSignalManager::fetchUserStatus() {
    const int64_t now = TimeUtils::steadySecs();
    if (now - lastFetchRequestTime < pauseBetweenRequests)
        return;
    lastFetchRequestTime = now;
    engine::log("playageSignalTest : fetch play age signal called");
    PlatformUtilities::fetchPlayAgeSignals();
}

// Applying the policy

Status PlayAgeSignalManager::getEffectiveStatus() const {
    // UNKNOWN in the field may just mean that the latest request failed, so the stored status is
    // preferred.
    return status == Status::UNKNOWN ? storedStatus(Status::UNKNOWN) : status;
}

int PlayAgeSignalManager::getEffectiveAgeLower() const {
    // A negative age means none, while 0 is a valid one. Since a response that isn't dropped is
    // stored as well, the stored age differs from the field only after a dropped one.
    return lowerAge >= 0 ? lowerAge : stored(PLAY_AGE_SIGNAL_AGE_LOWER, -1);
}

int PlayAgeSignalManager::getEffectiveAgeUpper() const {
    return upperAge >= 0 ? upperAge : stored(PLAY_AGE_SIGNAL_AGE_UPPER, -1);
}

// The range check depends on the numeric order of the statuses, so a status added between
// SUPERVISED and UNKNOWN is blocked by default. A DECLARED player is blocked at a lower age of 16
// but not at 18, and also at -1, when no age is known.
bool PlayAgeSignalManager::shouldBlockAccessForStatus(Status status, int ageLower) {
    return (status >= Status::SUPERVISED && status <= Status::UNKNOWN) ||
           (status == Status::DECLARED && ageLower < grownUp);
}

Action PlayAgeSignalManager::getGameplayAction() const {
    const Status known = getEffectiveStatus();
    const int age = getEffectiveAgeLower();
    engine::log("isGamePlayBlocked error code : %d", static_cast<int>(error));
    engine::log("isGamePlayBlocked user status : %d", static_cast<int>(known));
    engine::log("isGamePlayBlocked age lower : %d", age);

    // A failed request must not be judged by its UNKNOWN status, for which the built-in rule is
    // BLOCKED. The rules for errors apply instead, and without one the player may play. If an
    // earlier status is stored, the error plays no part.
    if (known == Status::UNKNOWN && error != Error::NO_ERROR)
        return getConfiguredGameplayActionForError(error, Action::ALLOWED);
    const Action usual = shouldBlockAccessForStatus(known, age) ? Action::BLOCKED : Action::ALLOWED;
    engine::log("PlayAgeSignal defaultActionTaken : %d", static_cast<int>(usual));
    // The policy has the last word: the age-based default counts only if there is no rule for this
    // status. The built-in rules leave out DECLARED for that reason.
    const Action action = getConfiguredGameplayActionForStatus(known, usual);
    engine::log("PlayAgeSignal actionTaken : %d", static_cast<int>(action));
    return action;
}

// Follows the same steps as getGameplayAction, but with purchase actions as defaults and results,
// so the two must be changed together.
Action PlayAgeSignalManager::getPurchaseAction() const {
    const Status known = getEffectiveStatus();
    if (known == Status::UNKNOWN && error != Error::NO_ERROR)
        return getConfiguredPurchaseActionForError(error, Action::PURCHASE_ALLOWED);
    const Action usual =
        shouldBlockAccessForStatus(known, getEffectiveAgeLower()) ? Action::PURCHASE_BANNED : Action::PURCHASE_ALLOWED;
    return getConfiguredPurchaseActionForStatus(known, usual);
}

// With the feature switched off, nobody is blocked and nothing is reported. Otherwise a call may
// write preferences and start a report, so it is more than a plain query.
bool PlayAgeSignalManager::isGamePlayBlocked() {
    if (!AppConfig::Ins().isPlayAgeSignalEnabled())
        return false;
    const Action action = getGameplayAction();
    submitPlayAgeSignalStatusToServerIfNeeded(error, action);
    return action == Action::BLOCKED;
}

bool PlayAgeSignalManager::isPurchaseBanned() {
    if (!AppConfig::Ins().isPlayAgeSignalEnabled())
        return false;
    const Action action = getPurchaseAction();
    submitPlayAgeSignalStatusToServerIfNeeded(error, action);
    return action == Action::PURCHASE_BANNED;
}

// Without an error the policy isn't consulted, so a server rule for NO_ERROR has no effect.
Action PlayAgeSignalManager::getConfiguredActionTakenForError(Error code, Action defaultAction) {
    return code == Error::NO_ERROR ? defaultAction
                                   : PlayAgeSignalPolicyConfig::getActionTakenForErrorType(code, defaultAction);
}

Action PlayAgeSignalManager::getConfiguredActionTakenForStatus(Status status, Action defaultAction) {
    return PlayAgeSignalPolicyConfig::getActionTakenForUserStatus(status, defaultAction);
}

Action PlayAgeSignalManager::getConfiguredGameplayActionForError(Error code, Action defaultAction) {
    return forPlay(getConfiguredActionTakenForError(code, defaultAction));
}

Action PlayAgeSignalManager::getConfiguredGameplayActionForStatus(Status status, Action defaultAction) {
    return forPlay(getConfiguredActionTakenForStatus(status, defaultAction));
}

Action PlayAgeSignalManager::getConfiguredPurchaseActionForError(Error code, Action defaultAction) {
    return forPurchases(getConfiguredActionTakenForError(code, defaultAction));
}

Action PlayAgeSignalManager::getConfiguredPurchaseActionForStatus(Status status, Action defaultAction) {
    return forPurchases(getConfiguredActionTakenForStatus(status, defaultAction));
}

// Reporting to the server

std::string PlayAgeSignalManager::getPlayAgeSignalServerSignature(Error code, Action action) {
    // The error is part of the text, so the same action is reported again if the error behind it
    // changes.
    return std::to_string(static_cast<int>(code)) + "|" + std::to_string(static_cast<int>(action));
}

// Tells the two kinds apart by the action alone. That works because forPlay and forPurchases have
// no result in common. With a single key, alternating play and purchase checks would each find the
// other's text and report again every time.
std::string PlayAgeSignalManager::getPlayAgeSignalServerSignaturePreferenceKey(Action action) {
    return action == Action::PURCHASE_ALLOWED || action == Action::PURCHASE_BANNED
               ? lastPurchaseReport
               : PLAY_AGE_SIGNAL_LAST_SUBMITTED_GAMEPLAY_SERVER_SIGNATURE;
}

// Reports a decision once: as long as error and action stay the same, later calls end at the
// comparison, also after a restart.
void PlayAgeSignalManager::submitPlayAgeSignalStatusToServerIfNeeded(Error code, Action action) {
    const std::string report = getPlayAgeSignalServerSignature(code, action);
    const std::string key = getPlayAgeSignalServerSignaturePreferenceKey(action);
    if (GameUserPreferences::Inst().getStringForKey(key, "") == report)
        return;
    ServerReports& reports = ServerReports::getInstance();
    const GameUserPreferences::OneWrite together;
    // Stored before the server has answered, so further checks don't start the same report again
    // in the meantime. From here on, the report is in the hands of ServerReports.
    GameUserPreferences::Inst().setStringForKey(key, report);
    reports.mark(ServerReports::ageSignal, key, report);
    reports.tell(ServerReports::ageSignal, key);
}
