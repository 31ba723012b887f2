/*
 * Builds one duration's quest setup from JSON and answers lookups by id. createFromJsonObject()
 * drives it: populateFromJson() resets the numbers, reads and sorts the quests, then reads the
 * limits and prices, and updateDerivedMap() fills the index last. getQuestByID() sees only what
 * that index holds, so a new object finds nothing before this step.
 */
#include "Classes/quests/QuestsConfig.h"

#include "Classes/quests/Quest.h"
#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "engine/core/Core.h"

std::shared_ptr<QuestsConfig>
QuestsConfig::createFromJsonObject(const rapidjson::Value& json,
                                   const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<QuestsConfig>();
    if (!config->populateFromJson(json, validator))
        return nullptr;
    config->updateDerivedMap();
    return config;
}

// If this returns false, some fields may be filled already. createFromJsonObject() drops such an
// object.
bool QuestsConfig::populateFromJson(const rapidjson::Value& json,
                                    const std::shared_ptr<GenericPrizeValidator>& validator) {
    setDefaultValues();
    try {
        bool isComplete = false;
        const auto list = json.FindMember("quests");
        if (list != json.MemberEnd() && list->value.IsArray()) {
            quests = Quest::createVectorFromJsonObject(list->value, validator);
            sortQuestsAccordingToPriority();
            // Both numbers are required. If the first can't be read, the second isn't tried.
            isComplete = ZvJsonUtils::extractInt32FromJson(json, numOfQuestsInOneBatch, "numOfQuestsInOneBatch") &&
                         ZvJsonUtils::extractInt32FromJson(json, numOfSkippableQuests, "numOfSkippableQuests");
        }
        // The results of these four reads are ignored, so they play no part in isComplete.
        ZvJsonUtils::extractInt64FromJson(json, numOfFreeQuestsUserCanPlayInOneDuration,
                                          "numOfFreeQuestsUserCanPlayInOneDuration");
        ZvJsonUtils::extractInt64FromJson(json, numOfTotalQuestsAvailableInOneDuration,
                                          "numOfTotalQuestsAvailableInOneDuration");
        ZvJsonUtils::extractInt64FromJson(json, numInitialLinearQuests, "numInitialLinearQuests");
        ZvJsonUtils::extractInt32FromJson(json, numOfBattlePassQuests, "numOfBattlePassQuests");
        // Both results are stored before they are combined, so a false for the skip prices doesn't
        // stop the purchase prices from being read.
        const bool canSkip = readPrizes(json, "skipPricesForQuest", nullptr, skipPricesForQuest);
        const bool canPurchase = readPrizes(json, "purchasePricesForQuest", nullptr, purchasePricesForQuest);
        return isComplete && canSkip && canPurchase;
    } catch (const std::logic_error&) {
        engine::log("QuestsConfig : populateFromJson : Exception while json parsing");
        return false;
    }
}

// Copies from a new object, so the initializers in the class stay the only place for the defaults,
// such as 3 quests in a batch. A new number field needs a line here too.
void QuestsConfig::setDefaultValues() {
    const QuestsConfig defaults;
    numOfQuestsInOneBatch = defaults.numOfQuestsInOneBatch;
    numOfFreeQuestsUserCanPlayInOneDuration = defaults.numOfFreeQuestsUserCanPlayInOneDuration;
    numOfTotalQuestsAvailableInOneDuration = defaults.numOfTotalQuestsAvailableInOneDuration;
    numOfBattlePassQuests = defaults.numOfBattlePassQuests;
    numOfSkippableQuests = defaults.numOfSkippableQuests;
    numInitialLinearQuests = defaults.numInitialLinearQuests;
}

// Smaller values come first: priorities 3, 1, 2 become 1, 2, 3. The quests must not be null.
void QuestsConfig::sortQuestsAccordingToPriority() {
    // Quests of equal priority keep the file's order, so that a restart doesn't change the sequence.
    std::ranges::stable_sort(quests, {}, [](const auto& quest) { return quest->sortingPriority; });
}

// "Later" means after sorting: if quests with priorities 1 and 5 share an id, the one with 5 is
// found.
void QuestsConfig::updateDerivedMap() {
    for (const auto& quest : quests)
        derivedMap[quest->questID] = quest;
}

std::shared_ptr<Quest> QuestsConfig::getQuestByID(int32_t questId) const {
    const auto found = derivedMap.find(questId);
    return found == derivedMap.end() ? nullptr : found->second;
}
