#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <map>

class GenericPrizeValidator;
class Quest;
enum class EQuestDurationType : int32_t;

// All quests of one duration, the sizes of their batches, and the prices for skipping and buying quests.
class QuestsConfig {
public:
    // Returns null if the quests, the batch size, the number of skippable quests or a price list is missing.
    static std::shared_ptr<QuestsConfig> createFromJsonObject(const rapidjson::Value& json,
                                                              const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues();
    void sortQuestsAccordingToPriority();
    // Rebuilds the index that getQuestByID() uses. Call this after changing `quests`. If two quests have the same id,
    // getQuestByID() returns the later one.
    void updateDerivedMap();
    // Returns null if the id is unknown.
    std::shared_ptr<Quest> getQuestByID(int32_t questId) const;
    int64_t getNumberOfInitialLinearQuest(EQuestDurationType) const { return numInitialLinearQuests; }

    // In the order in which players get them.
    std::vector<std::shared_ptr<Quest>> quests;
    std::map<int32_t, std::shared_ptr<Quest>> derivedMap;
    int32_t numOfQuestsInOneBatch = 3;
    // Limits for one day or week: for free quests, and for all quests including those that were bought.
    int64_t numOfFreeQuestsUserCanPlayInOneDuration = 9;
    int64_t numOfTotalQuestsAvailableInOneDuration = 12;
    int32_t numOfBattlePassQuests = 0;
    int32_t numOfSkippableQuests = 1;
    // The number of quests at the start of the list that are offered only once. All others repeat.
    int64_t numInitialLinearQuests = 6;
    GenericPrize::Prizes skipPricesForQuest;
    GenericPrize::Prizes purchasePricesForQuest;
};
