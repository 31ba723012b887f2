#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <map>

class GenericPrizeValidator;
class Quest;
enum class EQuestDurationType : int32_t;

// All quests of one duration, how they come in batches, and what more of them cost.
class QuestsConfig {
public:
    // Null when the configuration is refused: without its batch sizes or one of its price lists.
    static std::shared_ptr<QuestsConfig> createFromJsonObject(const rapidjson::Value& json,
                                                              const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues();
    void sortQuestsAccordingToPriority();
    // After the quests changed. Of two with one id the later one is found.
    void updateDerivedMap();
    // Null for an unknown one.
    std::shared_ptr<Quest> getQuestByID(int32_t questId) const;
    int64_t getNumberOfInitialLinearQuest(EQuestDurationType) const { return numInitialLinearQuests; }

    // In the order in which players get them.
    std::vector<std::shared_ptr<Quest>> quests;
    std::map<int32_t, std::shared_ptr<Quest>> derivedMap;
    int32_t numOfQuestsInOneBatch = 3;
    // How many the player may have in one duration: for nothing, and with those that he bought.
    int64_t numOfFreeQuestsUserCanPlayInOneDuration = 9;
    int64_t numOfTotalQuestsAvailableInOneDuration = 12;
    int32_t numOfBattlePassQuests = 0;
    int32_t numOfSkippableQuests = 1;
    // These come once each, all others over and over.
    int64_t numInitialLinearQuests = 6;
    GenericPrize::Prizes skipPricesForQuest;
    GenericPrize::Prizes purchasePricesForQuest;
};
