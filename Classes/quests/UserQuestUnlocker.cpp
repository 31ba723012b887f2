/*
 * Decides when the player gets new quests and adds them. unlockUserQuestsIfRequired() checks each
 * supported duration and adds at most one free batch for it. The quests come from
 * QuestDataManager, selected by the position that UserQuestsDataManager keeps. Adding a batch
 * moves that position, while getNextBatchOfQuests() only looks ahead.
 */
#include "Classes/quests/UserQuestUnlocker.h"

#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestInitializationHandler.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/GameUserPreferences.h"

namespace {

bool isReady(ECDNConfigType type) {
    const auto state = CDNCentralConfigManager::getInstance().getDataState(type);
    return state && state->isDataReady();
}

// Daily and weekly quests share the end of their period. Others end by their own validity: a start
// of 1000 and a duration of 500 give 1500.
int64_t expiryOf(const Quest& quest, EQuestDurationType duration) {
    if (duration == EQuestDurationType::DAILY || duration == EQuestDurationType::WEEKLY)
        return QuestDataManager::getInstance().getExpiryTimeBasedOnDurationType(duration);
    return quest.validityStartTimestamp + quest.validityDuration;
}

} // namespace

UserQuestUnlocker& UserQuestUnlocker::getInstance() {
    static UserQuestUnlocker instance;
    return instance;
}

void UserQuestUnlocker::unlockUserQuestsIfRequired() {
    // Wait until all changes are saved, since the lobby also calls this function while a quest is being added.
    GameUserPreferences::OneWrite::whenWritten([this] {
        // Remove expired quests first, since they would count as part of the player's batch.
        UserQuestsDataManager::getInstance().removeExpiredUserQuests();
        UserQuestInitializationHandler::getInstance().initializeNumberOfQuestsPlayed();
        const QuestDataManager& quests = QuestDataManager::getInstance();
        // Only adding quests waits for the configurations here. The removal above has its own
        // check for rewards that are still unknown.
        if (!isReady(ECDNConfigType::CENTRAL_CONFIG) || !isReady(ECDNConfigType::QUEST_CONFIG) ||
            !quests.isQuestConfigsAvailable())
            return;
        for (const EQuestDurationType duration : quests.supportedQuestDurationTypes) {
            if (canUnlockNextBatchOfQuestsInFree(duration))
                unlockOneBatchOfQuests(duration);
        }
    });
}

bool UserQuestUnlocker::canUnlockNextBatchOfQuestsInFree(EQuestDurationType duration) const {
    const QuestDataManager& quests = QuestDataManager::getInstance();
    const auto config = quests.getQuestConfig(duration);
    if (!config || !quests.qualifiesForMainMenuTileShow())
        return false;
    const auto records = UserQuestsDataManager::getInstance().getUserQuestsOfDurationType(duration);
    // Also true for an empty list, so a player without quests of this duration can get a first
    // batch.
    const bool isAllDone = std::ranges::none_of(records, [](const auto& userQuest) {
        return userQuest->status == EUserQuestStatus::RUNNING || userQuest->status == EUserQuestStatus::CLAIMABLE;
    });
    // With a limit of 6 and batches of 3, the player gets another batch after 0 or 3 finished
    // quests, but not after 6. Expired quests leave the records, so the count starts again in the
    // next period.
    return isAllDone && records.size() < static_cast<uint64_t>(config->numOfFreeQuestsUserCanPlayInOneDuration);
}

std::vector<int32_t> UserQuestUnlocker::unlockOneBatchOfQuests(EQuestDurationType duration) {
    const auto config = QuestDataManager::getInstance().getQuestConfig(duration);
    return config ? unlockUserQuests(duration, config->numOfQuestsInOneBatch) : std::vector<int32_t>();
}

std::vector<int32_t> UserQuestUnlocker::unlockUserQuests(EQuestDurationType duration, int32_t count) {
    const QuestDataManager& quests = QuestDataManager::getInstance();
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    const QuestDataManager::Batch batch =
        quests.getNextBatchOfQuests(duration, player.getNumberOfQuestsPlayedForType(duration), count);
    // Lives until the function returns, so an unlock requested by a listener of addUserQuest()
    // waits until the position has moved too. Otherwise it could pick this batch a second time.
    const GameUserPreferences::OneWrite oneWrite;
    for (const int32_t questId : batch.questIDs) {
        // An id without a quest in the configuration isn't added, but it still counts for the
        // position and is returned.
        if (const auto quest = quests.getQuestByID(questId))
            player.addUserQuest(questId, EUserQuestStatus::RUNNING, expiryOf(*quest, duration));
    }
    // The next batch starts after these quests and the skipped ones.
    player.incrementNumQuestsPlayed(duration, batch.numSkippedQuests + std::ssize(batch.questIDs));
    return batch.questIDs;
}

// Repeated calls give the same ids as long as the position and the configuration stay the same.
std::vector<int32_t> UserQuestUnlocker::getNextBatchOfQuests(EQuestDurationType duration, int32_t count) const {
    const int64_t position = UserQuestsDataManager::getInstance().getNumberOfQuestsPlayedForType(duration);
    return QuestDataManager::getInstance().getNextBatchOfQuests(duration, position, count).questIDs;
}

// Counts the player's quests whatever their status, and compares them with the total rather than
// the free limit. Without a configuration the answer is false.
bool UserQuestUnlocker::didUserUnlockAllTheQuestsAvailable(EQuestDurationType duration) const {
    const auto config = QuestDataManager::getInstance().getQuestConfig(duration);
    return config && std::ssize(UserQuestsDataManager::getInstance().getUserQuestsOfDurationType(duration)) >=
                         config->numOfTotalQuestsAvailableInOneDuration;
}
