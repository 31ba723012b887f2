/*
 * Sets the player's position in the daily and weekly sequences of quests from their XP, at most
 * once per run of the app. UserQuestUnlocker calls it before it picks a batch, since the batch
 * depends on that position.
 */
#include "Classes/quests/UserQuestInitializationHandler.h"

#include "Classes/quests/EQuestDurationType.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// Approximate XP that a player gains per quest.
constexpr std::pair<EQuestDurationType, int64_t> xpPerQuest[] = {
    {EQuestDurationType::DAILY, 25},
    {EQuestDurationType::WEEKLY, 700},
};

} // namespace

UserQuestInitializationHandler& UserQuestInitializationHandler::getInstance() {
    static UserQuestInitializationHandler instance;
    return instance;
}

void UserQuestInitializationHandler::initializeNumberOfQuestsPlayed() {
    if (isQuestPlayedCountInitialized || !GameUserPreferences::Inst().didClearData() || !GameClock::isServerTimeKnown())
        return;
    const QuestDataManager& quests = QuestDataManager::getInstance();
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    // Only XP beyond the unlock counts. With 1450 XP and an unlock at 50, 1400 remain, which gives
    // 1400 / 25 = 56 daily and 1400 / 700 = 2 weekly quests. A negative rest counts as 0 quests.
    const int64_t xp = UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) -
                       quests.getMinXPRequiredForQuestFeatureUnlock();
    for (const auto& [duration, xpOfOne] : xpPerQuest) {
        const auto& supported = quests.supportedQuestDurationTypes;
        // A count of 1 or more is a known position, to which no estimate may be added.
        if (std::ranges::find(supported, duration) == supported.end() ||
            player.getNumberOfQuestsPlayedForType(duration) >= 1)
            continue;
        player.incrementNumQuestsPlayed(duration, std::max<int64_t>(xp / xpOfOne, 0));
        isQuestPlayedCountInitialized = true;
    }
}
