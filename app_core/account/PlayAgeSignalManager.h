#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

enum class EAgeSignalsVerificationStatus : int32_t;
enum class EPlayAgeSignalActionTaken : int32_t;
enum class EPlayAgeSignalErrorCode : int32_t;

// Texts of the popup that tells players why they can't play or buy, and what they can do about it. In English only.
struct PlayAgeSignalPopupInfo {
    std::string title;
    std::string message;
    std::string buttonText = "OK";
    // The address that the button opens, or empty.
    std::string url;
};

// Decides whether the player may play and buy, based on their age as reported by the phone's app store. Asks the store
// again if its last response is more than a day old, and after a restart if it blocks the player, who may have
// corrected the settings. Reports new decisions to the server. Main thread only.
class PlayAgeSignalManager {
public:
    static PlayAgeSignalManager& getInstance();

    void checkAndFetchUserStatus();
    // Asks the store, at most every 30 seconds. The result arrives as SignalManager::onPlayAgeSignalResult.
    void fetchUserStatus();
    void checkAndUpdatePlayAgeSignalResultsOfUser(int userStatus, int ageLower, int ageUpper,
                                                  int64_t mostRecentApprovalDate, const std::string& installId,
                                                  int errorCode, int64_t fetchTimestamp);

    // These two return true if the player isn't allowed to play, or to buy. If that has changed, they report it to the
    // server.
    bool isGamePlayBlocked();
    bool isPurchaseBanned();
    PlayAgeSignalPopupInfo getCurrentPopupInfo(const std::string& defaultTitle) const;
    PlayAgeSignalPopupInfo getPopupConfig(const std::string& defaultTitle) const {
        return getCurrentPopupInfo(defaultTitle);
    }

    // These three return the last known value if the store's latest response contains none.
    EAgeSignalsVerificationStatus getEffectiveStatus() const;
    int getEffectiveAgeLower() const;
    int getEffectiveAgeUpper() const;
    // Returns the default decision, which applies if the policy has no rule for the status.
    static bool shouldBlockAccessForStatus(EAgeSignalsVerificationStatus status, int ageLower);

    // These six return the action that the policy sets for an error or status, or the default if there is none. For
    // NO_ERROR they always return the default.
    static EPlayAgeSignalActionTaken getConfiguredActionTakenForError(EPlayAgeSignalErrorCode code,
                                                                      EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getConfiguredActionTakenForStatus(EAgeSignalsVerificationStatus status,
                                                                       EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getConfiguredGameplayActionForError(EPlayAgeSignalErrorCode code,
                                                                         EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getConfiguredGameplayActionForStatus(EAgeSignalsVerificationStatus status,
                                                                          EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getConfiguredPurchaseActionForError(EPlayAgeSignalErrorCode code,
                                                                         EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getConfiguredPurchaseActionForStatus(EAgeSignalsVerificationStatus status,
                                                                          EPlayAgeSignalActionTaken defaultAction);

    void submitPlayAgeSignalStatusToServerIfNeeded(EPlayAgeSignalErrorCode code, EPlayAgeSignalActionTaken action);
    static std::string getPlayAgeSignalServerSignature(EPlayAgeSignalErrorCode code, EPlayAgeSignalActionTaken action);
    static std::string getPlayAgeSignalServerSignaturePreferenceKey(EPlayAgeSignalActionTaken action);

private:
    PlayAgeSignalManager();
    void initSignalsAndCallbacks();
    EPlayAgeSignalActionTaken getGameplayAction() const;
    EPlayAgeSignalActionTaken getPurchaseAction() const;

    // These four are the store's last response.
    EAgeSignalsVerificationStatus status;
    EPlayAgeSignalErrorCode error;
    int32_t lowerAge;
    int32_t upperAge;

    int fetchRetryCount = 0;
    // The time of this run's last request, by TimeUtils::steadySecs(), or -1 if there was none.
    int64_t lastFetchRequestTime = -1;
    ScopedConnection resultConnection;
    ScopedConnection policyConnection;
};
