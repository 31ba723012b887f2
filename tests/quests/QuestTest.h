#pragma once

#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestEligibilityHelper.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "tests/EarlierRun.h"
#include "tests/PlayerAtScreen.h"

// The configuration of a quest, in the format of the content network.
struct TestQuest {
    int32_t id = 1;
    int32_t type = 1;
    int64_t tasks = 1;
    // JSON members such as "\"minXP\": 5": conditions for what counts as a task, and for which players get the quest.
    std::string task;
    std::string player;
    // More JSON members of the quest, each with a comma before it.
    std::string more;
    int32_t priority = 0;
    int64_t battlePassPoints = 0;
    // If empty, the title is "Quest" and the id.
    std::string title;
    std::string text;

    std::string json(EQuestDurationType duration) const {
        const auto number = [](int64_t value) { return std::to_string(value); };
        return R"({"questID":)" + number(id) + R"(,"questType":)" + number(type) + R"(,"durationType":)" +
               number(static_cast<int>(duration)) + R"(,"validityStartTimestamp":0,"validityDuration":1,)" +
               R"("numTasksForQuestCompletion":)" + number(tasks) + R"(,"questEligibilityCriterionMap":{)" + player +
               R"(},"taskEligibilityCriterionMap":{)" + task + R"(},"textMap":{"title":")" +
               (title.empty() ? "Quest " + number(id) : title) + R"(","description":")" + text +
               R"("},"assetPathMap":{},"sortingPriority":)" + number(priority) +
               R"(,"rewards":[{"type":0,"prizeID":0,"amount":)" + number(id * 100) + "}" +
               (battlePassPoints > 0 ? R"(,{"type":0,"prizeID":5,"amount":)" + number(battlePassPoints) + "}" : "") +
               "]" + more + "}";
    }
};

// The configuration of all daily or weekly quests. The default numbers are for the daily ones.
struct TestQuests {
    std::vector<TestQuest> quests;
    int64_t linear = 6;
    int64_t free = 9;
    int64_t total = 12;
    std::string purchase = R"([{"type":0,"prizeID":2,"amount":3}])";

    std::string json(EQuestDurationType duration) const {
        std::vector<std::string> list;
        for (const TestQuest& quest : quests)
            list.push_back(quest.json(duration));
        return R"({"quests":[)" + Utils::join(list, ",") +
               R"(],"numOfQuestsInOneBatch":3,"numOfSkippableQuests":1,"skipPricesForQuest":)"
               R"([{"type":0,"prizeID":2,"amount":1}],"numOfFreeQuestsUserCanPlayInOneDuration":)" +
               std::to_string(free) + R"(,"numOfTotalQuestsAvailableInOneDuration":)" + std::to_string(total) +
               R"(,"numInitialLinearQuests":)" + std::to_string(linear) + R"(,"purchasePricesForQuest":)" + purchase +
               "}";
    }
    // Creates quests with the ids from `first` to `last`, which are offered in this order.
    static TestQuests numbered(int first, int last) {
        TestQuests all;
        for (int id = first; id <= last; ++id)
            all.quests.push_back({.id = id, .priority = id});
        return all;
    }
};

// Runs the quests without their screens.
namespace quests {

inline QuestDataManager& offers() {
    return QuestDataManager::getInstance();
}
inline UserQuestsDataManager& player() {
    return UserQuestsDataManager::getInstance();
}

// Prepares the quests as the app does at its start.
inline void start() {
    engine::files::addSearchPath(engine::files::writablePath(), true);
    const auto validator = std::make_shared<GenericPrizeValidator>();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::XP, ECurrency::GEMS, ECurrency::BATTLE_PASS_POINTS})
        validator->addValidCurrency(currency);
    offers().prizeValidator = validator;
    offers().questEligibilityHelper = &QuestEligibilityHelper::getInstance();
    offers().supportedQuestDurationTypes = {EQuestDurationType::DAILY, EQuestDurationType::WEEKLY};
    player();
}

inline void write(const std::string& duration, const std::string& text) {
    ZvFileUtils::getInstance().saveStringToEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::QUEST_CONFIG,
                                                                                "_" + duration),
        text);
}

// Reports the configuration as downloaded, and runs the frame in which it takes effect.
inline void announce() {
    for (const ECDNConfigType type : {ECDNConfigType::CENTRAL_CONFIG, ECDNConfigType::QUEST_CONFIG})
        CDNCentralConfigManager::getInstance().getDataState(type)->successFullyFetched();
    engine::testing::step();
}

inline void publish(const TestQuests& daily, const TestQuests& weekly) {
    write("daily", daily.json(EQuestDurationType::DAILY));
    write("weekly", weekly.json(EQuestDurationType::WEEKLY));
    announce();
}

inline int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}
inline void setBalance(ECurrency currency, int64_t amount) {
    UserCurrencyManager::getInstance().setUserBalance(currency, amount, ECurrencySource::QA_INTERFACE);
}

// Returns the id, status and completed tasks of each quest, such as "1:running 0, 2:claimed 1".
inline std::string state(EQuestDurationType duration = EQuestDurationType::DAILY) {
    constexpr const char* names[] = {"", "running", "skipped", "claimable", "claimed"};
    std::vector<std::string> parts;
    for (const auto& quest : player().getUserQuestsOfDurationType(duration))
        parts.push_back(std::to_string(quest->questID) + ":" + names[static_cast<size_t>(quest->status)] + " " +
                        std::to_string(quest->numTasksCompleted));
    return Utils::join(parts, ", ");
}

inline void progress(int32_t questId, int64_t delta) {
    player().updateNumberOfTasksWithDelta(player().getUserQuest(questId), offers().getQuestByID(questId), delta);
}
inline bool claim(int32_t questId) {
    return player().claim(questId, offers().getQuestByID(questId)->getRewards());
}

} // namespace quests
