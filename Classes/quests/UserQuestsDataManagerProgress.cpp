/*
 * Moves quests through their states: progress makes a running quest claimable, claim() pays it,
 * and expired or withdrawn quests are paid and cleaned up. Each step changes the record first,
 * then creates or clears the FutureEvents about it, and saves both. Most saves are bundled by
 * saveFutureEventsSoon(), but claim() saves at once because money is involved. Signals and
 * payments can call back into this class, so a record must have its new status before either of
 * them.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/core/Core.h"

using enum EUserQuestStatus;

namespace {

// Without the server's time, progress is dropped rather than stored for later. A quest still
// counts in the very second in which it expires, as in isUserQuestExpired().
bool canProgress(const std::shared_ptr<UserQuest>& userQuest, const std::shared_ptr<Quest>& quest) {
    return userQuest && quest && userQuest->status == RUNNING && GameClock::isServerTimeKnown() &&
           GameClock::secondsUntil(userQuest->expiryTime) >= 0;
}

// Uses >=, since a new configuration may ask for fewer tasks than the player has already done.
bool isDone(const UserQuest& userQuest, const Quest& quest) {
    return userQuest.numTasksCompleted >= quest.numTasksForQuestCompletion;
}

} // namespace

void UserQuestsDataManager::updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest,
                                                         const std::shared_ptr<Quest>& quest, int64_t delta) {
    if (canProgress(userQuest, quest))
        setNumberOfTasks(*userQuest, *quest, userQuest->numTasksCompleted + delta);
}

void UserQuestsDataManager::updateNumberOfTasksWithFinalValue(const std::shared_ptr<UserQuest>& userQuest,
                                                              const std::shared_ptr<Quest>& quest, int64_t value) {
    if (canProgress(userQuest, quest))
        setNumberOfTasks(*userQuest, *quest, value);
}

// The quest must be running, which both callers check through canProgress(). Otherwise a claimed
// quest could become claimable again. With 3 of 5 tasks done, a value of 9 stores 5 and reports 2
// as added, while a value of 1 stores 1 and reports nothing.
void UserQuestsDataManager::setNumberOfTasks(UserQuest& userQuest, const Quest& quest, int64_t value) {
    const int64_t before = userQuest.numTasksCompleted;
    // `value` is -1 for a balance that was never set.
    userQuest.numTasksCompleted = std::min(std::max<int64_t>(value, 0), quest.numTasksForQuestCompletion);
    const int64_t added = userQuest.numTasksCompleted - before;
    const int32_t questId = userQuest.questID;
    isUserQuestDataChanged = true;
    // Comes before the check of `added`, since a quest can be done without new progress. If its
    // goal has dropped from 6 to 4 and the player has 5, the stored value becomes 4 and `added` is
    // -1. It also comes before the signal, so that listeners see the final status.
    if (isDone(userQuest, quest))
        makeClaimable(userQuest);
    if (added < 1)
        return;
    SignalManager::onUserQuestTaskUpdate(questId, added);
    createFutureEventForUserQuestTaskUpdate(questId, added);
}

void UserQuestsDataManager::makeClaimable(UserQuest& userQuest) {
    userQuest.status = CLAIMABLE;
    isUserQuestDataChanged = true;
    createFutureEventForStatusChangeInUserQuest(userQuest.questID, CLAIMABLE);
}

void UserQuestsDataManager::checkAndMakeUserQuestClaimable(const std::shared_ptr<UserQuest>& userQuest,
                                                           const std::shared_ptr<Quest>& quest) {
    if (userQuest && quest && isDone(*userQuest, *quest))
        makeClaimable(*userQuest);
}

void UserQuestsDataManager::checkAndMakeUserQuestClaimableForAll() {
    for (const auto& [id, userQuest] : getUserQuestMap()) {
        // The check that follows looks only at the progress, so it would make a claimed quest
        // claimable again.
        if (userQuest->status == RUNNING)
            checkAndMakeUserQuestClaimable(userQuest, QuestDataManager::getInstance().getQuestByID(id));
    }
}

// The player's record is needed as well as the quest, since its expiry time decides about the
// battle pass points.
GenericPrize::Prizes UserQuestsDataManager::getRewards(int32_t questId) const {
    const auto userQuest = getUserQuest(questId);
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    if (!userQuest || !quest)
        return {};
    return BattlePassDataManager::getInstance().getFilteredRewardInCaseOfBattlePassSeasonOver(quest->getRewards(),
                                                                                              userQuest->expiryTime);
}

bool UserQuestsDataManager::claim(int32_t questId, const GenericPrize::Prizes& rewards) {
    // Change the status before paying, which can advance other quests. Their listeners may call this function again.
    const auto takeQuest = [&] {
        const auto userQuest = getUserQuest(questId);
        // A nested or repeated call ends here, because the first one has already set CLAIMED.
        if (!userQuest || userQuest->status != CLAIMABLE)
            return false;
        setUserQuestStatus(questId, CLAIMED);
        clearFutureEventForUserQuestCompleted(questId);
        // The new status must be on the disk and not only in memory, or the quest would be
        // claimable again after a restart.
        checkAndSaveDataToFile();
        return true;
    };
    return GenericPrizeClaimHelper::claimOnce(takeQuest, rewards, ECurrencySource::QUEST_COMPLETION_REWARD).has_value();
}

void UserQuestsDataManager::checkAndSaveDataToFile() {
    if (isUserQuestDataChanged && saveToFile())
        isUserQuestDataChanged = false;
}

// Only a new quest and a pending reward are news. Skipped and claimed quests create no event.
void UserQuestsDataManager::createFutureEventForStatusChangeInUserQuest(int32_t questId, EUserQuestStatus status) {
    if (status != CLAIMABLE && status != RUNNING)
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto event = events.createFutureEvent(status == CLAIMABLE ? doneEvent : newEvent);
    event->addIntegerToMap("questId", questId);
    event->addIntegerToMap("newStatus", static_cast<int64_t>(status));
    // This only schedules the save, so the event that is added next is still included.
    saveFutureEventsSoon();
    events.addFutureEvent(event, false, {}, {});
}

void UserQuestsDataManager::createFutureEventForUserQuestTaskUpdate(int32_t questId, int64_t progress) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    saveFutureEventsSoon();
    // Reuse the quest's event if it has one, since the id of a new event would have to be written to the disk.
    const auto known = events.getFutureEventsByFilter(progressEvent, {{"questId", questId}}, {});
    const auto event = known.empty() ? events.createFutureEvent(progressEvent) : known.front();
    *event = *FutureEvent::create(event->futureEventID, progressEvent);
    event->addIntegerToMap("questId", questId);
    event->addIntegerToMap("progress", progress);
    // A reused event is already in the manager, so it isn't added again. Its listeners learn of
    // the new contents through the signal instead.
    if (known.empty())
        events.addFutureEvent(event, false, {}, {});
    else
        SignalManager::OnFutureEventChanged(progressEvent);
}

void UserQuestsDataManager::clearFutureEventsForUserQuestTaskUpdate(int32_t questId) {
    FutureEventsManager::getInstance().clearFutureEventByFilter(progressEvent, {{"questId", questId}}, {});
}

int64_t UserQuestsDataManager::getPendingProgressDeltaForUserQuest(int32_t questId) {
    int64_t progress = 0;
    const auto events =
        FutureEventsManager::getInstance().getFutureEventsByFilter(progressEvent, {{"questId", questId}}, {});
    for (const auto& event : events)
        progress += event->getIntegerFromMap("progress", 0);
    if (!events.empty())
        clearFutureEventsForUserQuestTaskUpdate(questId);
    return progress;
}

// Writes the events at once, so that a reward that is already collected isn't announced again
// after a restart.
void UserQuestsDataManager::clearFutureEventForUserQuestCompleted(int32_t questId) {
    FutureEventsManager::getInstance().clearFutureEventByFilter(doneEvent, {{"questId", questId}}, {});
    FutureEventsManager::getInstance().saveToFile();
}

void UserQuestsDataManager::clearFutureEventsForStatusChangeForExpiredUserQuests(int eventType) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (const auto& event : events.getFutureEventsByType(eventType)) {
        const auto questId = static_cast<int32_t>(event->getIntegerFromMap("questId", -1));
        // An event without a quest id gives -1. It has to be left out here, since
        // isUserQuestExpired() returns true for a quest that the player doesn't have.
        if (questId > 0 && isUserQuestExpired(questId))
            events.clearFutureEventByID(event->futureEventID);
    }
}

// The flag is also the sign that a save is scheduled. If five quests change in one frame, the
// first call schedules the save and the other four return here.
void UserQuestsDataManager::saveFutureEventsSoon() {
    if (std::exchange(areFutureEventsChanged, true))
        return;
    engine::onMainThread([this] { saveFutureEvents(); });
}

void UserQuestsDataManager::saveFutureEvents() {
    // Save the quests first, so that the events don't announce progress or rewards that were lost.
    checkAndSaveDataToFile();
    // If the app went to the background first, the events are already written and the scheduled
    // call finds nothing left to do.
    if (std::exchange(areFutureEventsChanged, false))
        FutureEventsManager::getInstance().saveToFile();
}

bool UserQuestsDataManager::isUserQuestExpired(int32_t questId) const {
    const auto userQuest = getUserQuest(questId);
    // A missing quest counts as expired, which lets the events of removed quests be cleared. A
    // quest that exists is kept while the time is unknown.
    if (!userQuest || !GameClock::isServerTimeKnown())
        return !userQuest;
    // If the quest expires later than one that is added now, it was added while the clock was wrong. It counts as
    // expired then.
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    const int64_t latestEnd =
        quest ? QuestDataManager::getInstance().getExpiryTimeBasedOnDurationType(quest->durationType) : -1;
    // If a quest added now would end at 5000, one that ends at 9000 counts as expired. For a quest
    // that isn't in the configuration, latestEnd is -1 and only its own end counts.
    return GameClock::secondsUntil(userQuest->expiryTime) < 0 || (latestEnd > 0 && userQuest->expiryTime > latestEnd);
}

bool UserQuestsDataManager::removeExpiredUserQuests() {
    bool isAnyRemoved = false;
    // Loops over a copy of the map, since quests are removed from the stored one meanwhile.
    for (const auto& [id, userQuest] : getUserQuestMap()) {
        // Until the configuration is read, the rewards are unknown.
        const bool mustWait =
            userQuest->status == CLAIMABLE && !QuestDataManager::getInstance().isQuestConfigsAvailable();
        if (mustWait || !isUserQuestExpired(id))
            continue;
        // Must come before the removal, since claim() needs the record. A quest that isn't
        // claimable is removed without payment.
        payUncollected(id);
        userQuestsJsonData->removeUserQuest(id);
        isUserQuestDataChanged = isAnyRemoved = true;
    }
    if (isAnyRemoved) {
        // Runs after the removal, when the events' quests are missing and so count as expired.
        // doneEvent isn't listed, since claim() clears it for the quests it pays.
        for (const int32_t type : {newEvent, progressEvent})
            clearFutureEventsForStatusChangeForExpiredUserQuests(type);
        saveFutureEventsSoon();
    }
    return isAnyRemoved;
}

// Leaves the quests in the records. Those it pays become CLAIMED, so a second call or their later
// expiry doesn't pay them again. The configurations in `next` must not be null. If `next` is
// empty, every quest of the present configuration counts as withdrawn.
void UserQuestsDataManager::payWithdrawnQuests(
    const std::map<EQuestDurationType, std::shared_ptr<QuestsConfig>>& next) {
    for (const auto& [id, userQuest] : getUserQuestMap()) {
        const bool isKept =
            std::ranges::any_of(next, [id = id](const auto& each) { return each.second->getQuestByID(id) != nullptr; });
        // Without the quest in the present configuration, its rewards can't be determined, so it
        // stays as it is.
        if (!isKept && QuestDataManager::getInstance().getQuestByID(id))
            payUncollected(id);
    }
}

// The rewards are determined before claim() changes anything, and the same list is used for the
// payment and the news. claim() refuses quests that aren't claimable, so callers needn't check the
// status.
void UserQuestsDataManager::payUncollected(int32_t questId) {
    if (const GenericPrize::Prizes rewards = getRewards(questId); claim(questId, rewards))
        createFutureEventForExpiredQuest(rewards);
}

void UserQuestsDataManager::createFutureEventForExpiredQuest(const GenericPrize::Prizes& rewards) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto event = events.createFutureEvent(paidEvent);
    event->addRewards(rewards);
    saveFutureEventsSoon();
    events.addFutureEvent(event, true, {}, {});
}

void UserQuestsDataManager::moveBatchOfQuestForQAInterface(bool next) {
    if (!AppConfig::Ins().qaInterfaceEnabled())
        return;
    const QuestDataManager& quests = QuestDataManager::getInstance();
    for (const EQuestDurationType duration : quests.supportedQuestDurationTypes) {
        const auto config = quests.getQuestConfig(duration);
        if (!config)
            return;
        const int32_t batch = config->numOfQuestsInOneBatch;
        // With batches of 3, position 7 becomes 4 if `next` is true and 10 if it's false. The
        // check keeps the position from becoming negative.
        if (getNumberOfQuestsPlayedForType(duration) >= batch)
            incrementNumQuestsPlayed(duration, next ? -batch : batch);
        // A list of its own, so that removing quests doesn't disturb the loop.
        const Records records = getUserQuestsOfDurationType(duration);
        for (const auto& userQuest : records) {
            if (!next)
                userQuestsJsonData->removeUserQuest(userQuest->questID);
        }
        // Calls saveToFile() directly, since neither the new position nor the removal sets
        // isUserQuestDataChanged here.
        if (!records.empty())
            saveToFile();
    }
}
