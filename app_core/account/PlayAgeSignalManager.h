#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

enum class EAgeSignalsVerificationStatus : int32_t;
enum class EPlayAgeSignalActionTaken : int32_t;
enum class EPlayAgeSignalErrorCode : int32_t;

// Why a player may not play or buy, in English, and what he can do about it.
struct PlayAgeSignalPopupInfo {
    std::string title;
    std::string message;
    std::string buttonText = "OK";
    // What the button opens; empty for nothing.
    std::string url;
};

// What the phone's store says about the player's age, and whether he may play and buy. Asks the store again when its
// answer is old, and tells the server of each decision once. Main thread only.
class PlayAgeSignalManager {
public:
    static PlayAgeSignalManager& getInstance();

    void checkAndFetchUserStatus();
    // At most every thirty seconds. The answer is SignalManager::onPlayAgeSignalResult.
    void fetchUserStatus();
    void checkAndUpdatePlayAgeSignalResultsOfUser(int userStatus, int ageLower, int ageUpper,
                                                  int64_t mostRecentApprovalDate, const std::string& installId,
                                                  int errorCode, int64_t fetchTimestamp);

    // Both report their answer to the server.
    bool isGamePlayBlocked();
    bool isPurchaseBanned();
    PlayAgeSignalPopupInfo getCurrentPopupInfo(const std::string& defaultTitle) const;
    PlayAgeSignalPopupInfo getPopupConfig(const std::string& defaultTitle) const {
        return getCurrentPopupInfo(defaultTitle);
    }

    // While the store has nothing usable, its last good answer counts.
    EAgeSignalsVerificationStatus getEffectiveStatus() const;
    int getEffectiveAgeLower() const;
    int getEffectiveAgeUpper() const;
    // Where no rule says otherwise.
    static bool shouldBlockAccessForStatus(EAgeSignalsVerificationStatus status, int ageLower);

    // What the rules make of one answer; without an error the default decides.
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

    // The last answer.
    EAgeSignalsVerificationStatus status;
    EPlayAgeSignalErrorCode error;
    int32_t lowerAge;
    int32_t upperAge;

    int fetchRetryCount = 0;
    // Unix seconds.
    int64_t lastFetchRequestTime = -1;
    ScopedConnection resultConnection;
    ScopedConnection policyConnection;
};
