#pragma once

#include "Classes/quests/UserQuestsJsonData.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class Quest;

// The quests that the player has, how far he is with each, and what is still to be shown to him about them. Kept in an
// enciphered file, which is written when he comes to the lobby, closes the quests or leaves the app, and when a quest
// begins or is done.
//
// Whoever asks for a record gets the stored one. Main thread only.
class UserQuestsDataManager {
public:
    using Records = std::vector<std::shared_ptr<UserQuest>>;

    // Future events: progress that the player has not seen yet, a reward that waits, a quest that he doesn't know.
    static constexpr int32_t progressEvent = FutureEventTypes::questTaskProgress;
    static constexpr int32_t doneEvent = FutureEventTypes::questsCompleted;
    static constexpr int32_t newEvent = FutureEventTypes::newQuests;

    // Reads the file on first use.
    static UserQuestsDataManager& getInstance();
    void initSignalsAndCallbacks();

    void readFromFileIfRequired();
    // False when it could not be written; the old file then stays.
    bool saveToFile();
    // Tries again at the next occasion when it fails.
    void checkAndSaveDataToFile();

    std::map<int32_t, std::shared_ptr<UserQuest>> getUserQuestMap() const;
    std::vector<std::shared_ptr<UserQuestExtraData>> getUserQuestExtraDataVector() const;
    // All lists go by the quests' ids. Those of a duration leave out quests that are no longer on offer.
    std::vector<int32_t> getAllQuestIDsOfUserQuests() const;
    Records getUserQuestsOfDurationType(EQuestDurationType duration) const;
    Records getUserQuests(EQuestDurationType duration, EUserQuestStatus status) const;
    // Null when the player doesn't have it.
    std::shared_ptr<UserQuest> getUserQuest(int32_t questId) const;

    // How many places of the duration's sequence are used up.
    int64_t getNumberOfQuestsPlayedForType(EQuestDurationType duration) const;
    void incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta);
    // Of the player's newest quests, from 0 on; -1 when he has none, or bought some.
    int32_t getCurrentBatchNumber(EQuestDurationType duration) const;

    void addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime);
    void setUserQuestStatus(int32_t questId, EUserQuestStatus status);
    void addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue);
    std::vector<int32_t> getUserQuestIDs(EQuestDurationType duration, int32_t dataType, int64_t dataValue) const;
    // The first one, or -1.
    int32_t getUserQuestExtraDataValue(int32_t questId, int32_t dataType) const;

    // Progress counts for a running quest until its last second, up to the number of its tasks. What was added is told
    // by SignalManager::onUserQuestTaskUpdate.
    void updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest, const std::shared_ptr<Quest>& quest,
                                      int64_t delta);
    // May lower the count, and tells nobody then.
    void updateNumberOfTasksWithFinalValue(const std::shared_ptr<UserQuest>& userQuest,
                                           const std::shared_ptr<Quest>& quest, int64_t value);
    void checkAndMakeUserQuestClaimable(const std::shared_ptr<UserQuest>& userQuest,
                                        const std::shared_ptr<Quest>& quest);
    void checkAndMakeUserQuestClaimableForAll();
    // Pays the rewards of a finished quest. False when there is nothing to pay. An app that is killed at any point in
    // between has paid them once in the end.
    bool claim(int32_t questId, const GenericPrize::Prizes& rewards);

    void createFutureEventForStatusChangeInUserQuest(int32_t questId, EUserQuestStatus status);
    void createFutureEventForUserQuestTaskUpdate(int32_t questId, int64_t progress);
    void clearFutureEventsForUserQuestTaskUpdate(int32_t questId);
    // What the player has not seen yet of his progress; it counts as seen then.
    int64_t getPendingProgressDeltaForUserQuest(int32_t questId);
    void clearFutureEventForUserQuestCompleted(int32_t questId);
    // Forgets what is still to be told about quests that are over.
    void clearFutureEventsForStatusChangeForExpiredUserQuests(int eventType);

    // Also true for a quest that the player doesn't have.
    bool isUserQuestExpired(int32_t questId) const;
    void removeExpiredUserQuests();

    // For QA: one batch on or back in every duration's sequence.
    void moveBatchOfQuestForQAInterface(bool next);

private:
    UserQuestsDataManager();

    // Counts what an earlier run paid, but did not write into the file.
    void finishInterruptedClaims();
    void setNumberOfTasks(UserQuest& userQuest, const Quest& quest, int64_t value);
    void makeClaimable(UserQuest& userQuest);
    // Once a frame, however many quests have moved: each write waits for the disk.
    void saveFutureEventsSoon();
    void saveFutureEvents();

    std::shared_ptr<UserQuestsJsonData> userQuestsJsonData;
    std::string userQuestsFolderPath;
    bool isUserQuestDataChanged = false;
    bool areFutureEventsChanged = false;
    ScopedConnection backgroundConnection;
    ScopedConnection configParsedConnection;
    ScopedConnection wipeConnection;
};
