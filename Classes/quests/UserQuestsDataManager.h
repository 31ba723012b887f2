#pragma once

#include "Classes/quests/UserQuestsJsonData.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class Quest;
class QuestsConfig;

// The player's quests and their progress. They are saved with the preferences when the player enters the lobby, closes
// the quest popup or leaves the app, and when a quest is added or completed. News about the quests, such as a pending
// reward, are stored as FutureEvents until the player has seen them.
//
// The getters return the stored records, not copies. Main thread only.
class UserQuestsDataManager {
public:
    using Records = std::vector<std::shared_ptr<UserQuest>>;

    // Types of FutureEvents, which store news until the player has seen them: progress in a quest, a pending reward, a
    // new quest, and the rewards that were paid for expired quests.
    static constexpr int32_t progressEvent = FutureEventTypes::questTaskProgress;
    static constexpr int32_t doneEvent = FutureEventTypes::questsCompleted;
    static constexpr int32_t newEvent = FutureEventTypes::newQuests;
    static constexpr int32_t paidEvent = FutureEventTypes::expiredQuestsPaid;

    // Reads the saved quests on first use.
    static UserQuestsDataManager& getInstance();
    void initSignalsAndCallbacks();

    void readFromFileIfRequired();
    // Returns false if the quests couldn't be encrypted.
    bool saveToFile();
    // Saves if something has changed. If that fails, the next call tries again.
    void checkAndSaveDataToFile();

    std::map<int32_t, std::shared_ptr<UserQuest>> getUserQuestMap() const;
    std::vector<std::shared_ptr<UserQuestExtraData>> getUserQuestExtraDataVector() const;
    // All lists are sorted by quest id. Those for a duration omit quests that are no longer in the configuration.
    std::vector<int32_t> getAllQuestIDsOfUserQuests() const;
    Records getUserQuestsOfDurationType(EQuestDurationType duration) const;
    Records getUserQuests(EQuestDurationType duration, EUserQuestStatus status) const;
    // Returns null if the player doesn't have the quest.
    std::shared_ptr<UserQuest> getUserQuest(int32_t questId) const;

    // The player's position in the duration's sequence of quests, which determines the next batch.
    int64_t getNumberOfQuestsPlayedForType(EQuestDurationType duration) const;
    void incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta);
    // Returns which batch of this day or week the player has, starting with 0. Returns -1 if they have no quests, or
    // more than the free ones.
    int32_t getCurrentBatchNumber(EQuestDurationType duration) const;

    void addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime);
    void setUserQuestStatus(int32_t questId, EUserQuestStatus status);
    void addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue);
    std::vector<int32_t> getUserQuestIDs(EQuestDurationType duration, int32_t dataType, int64_t dataValue) const;
    // Returns the quest's extra value of this type, or -1 if it has none.
    int32_t getUserQuestExtraDataValue(int32_t questId, int32_t dataType) const;

    // Adds to the progress of a running quest, up to its number of tasks. Does nothing if the quest isn't running.
    // SignalManager::onUserQuestTaskUpdate reports how much was added.
    void updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest, const std::shared_ptr<Quest>& quest,
                                      int64_t delta);
    // Sets the progress, which can also lower it. Lower progress isn't reported by a signal.
    void updateNumberOfTasksWithFinalValue(const std::shared_ptr<UserQuest>& userQuest,
                                           const std::shared_ptr<Quest>& quest, int64_t value);
    void checkAndMakeUserQuestClaimable(const std::shared_ptr<UserQuest>& userQuest,
                                        const std::shared_ptr<Quest>& quest);
    void checkAndMakeUserQuestClaimableForAll();
    // Returns what the player gets for the quest, or an empty list if they don't have it. Omits battle pass points if
    // the season is over, or if the quest expired before it began.
    GenericPrize::Prizes getRewards(int32_t questId) const;
    // Pays the rewards of a completed quest, exactly once even if the app is killed meanwhile. Returns false if there
    // is nothing to collect.
    bool claim(int32_t questId, const GenericPrize::Prizes& rewards);

    void createFutureEventForStatusChangeInUserQuest(int32_t questId, EUserQuestStatus status);
    void createFutureEventForUserQuestTaskUpdate(int32_t questId, int64_t progress);
    void clearFutureEventsForUserQuestTaskUpdate(int32_t questId);
    // Returns the progress that the player hasn't seen yet, and marks it as seen.
    int64_t getPendingProgressDeltaForUserQuest(int32_t questId);
    void clearFutureEventForUserQuestCompleted(int32_t questId);
    // Removes the future events of this type that are about expired quests.
    void clearFutureEventsForStatusChangeForExpiredUserQuests(int eventType);

    // Returns true also if the player doesn't have the quest. Otherwise false until the server's time is known.
    bool isUserQuestExpired(int32_t questId) const;
    // Pays expired quests that the player has completed, and removes all expired ones with their future events. Returns
    // whether there were any.
    bool removeExpiredUserQuests();
    // Pays the quests that the player has completed and that the next configuration no longer contains. Call this while
    // the present one is still known, since it has the rewards.
    void payWithdrawnQuests(const std::map<EQuestDurationType, std::shared_ptr<QuestsConfig>>& next);

    // For testers. If `next` is false, removes the player's quests and moves on to the next batch of every duration.
    // Contrary to its name, `next` = true goes back by one batch.
    void moveBatchOfQuestForQAInterface(bool next);

private:
    UserQuestsDataManager();

    void setNumberOfTasks(UserQuest& userQuest, const Quest& quest, int64_t value);
    void makeClaimable(UserQuest& userQuest);
    // Pays the quest if it's completed, and lets the lobby report that.
    void payUncollected(int32_t questId);
    void createFutureEventForExpiredQuest(const GenericPrize::Prizes& rewards);
    // Saves once per frame, however many quests have changed, since each save writes all quests and events.
    void saveFutureEventsSoon();
    void saveFutureEvents();

    std::shared_ptr<UserQuestsJsonData> userQuestsJsonData;
    std::string userQuestsFolderPath;
    bool isUserQuestDataChanged = false;
    bool areFutureEventsChanged = false;
    ScopedConnection backgroundConnection;
    ScopedConnection configParsedConnection;
};
