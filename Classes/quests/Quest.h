#pragma once

#include "Classes/quests/EQuestDurationType.h"
#include "Classes/quests/EQuestType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

class GenericPrizeValidator;

// A goal that pays a reward: which events count, how many are needed, and who may get the quest. Doesn't change after
// reading.
class Quest {
public:
    using Criteria = std::map<std::string, int64_t>;
    using Texts = std::map<std::string, std::string>;

    // Always returns a quest. Reading stops at the first missing member, and the rest keep their defaults. Throws if
    // the value isn't an object.
    static std::shared_ptr<Quest> createFromJsonObject(const rapidjson::Value& json,
                                                       const std::shared_ptr<GenericPrizeValidator>& validator);
    static std::vector<std::shared_ptr<Quest>>
    createVectorFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    // Returns whether all required members were there.
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues() { *this = Quest(); }

    // Return the value of a criterion, or `defaultValue` if the quest doesn't have it. "Quest" criteria decide who may
    // get the quest, "task" criteria which events count.
    int64_t getQuestEligiblityCriterion(const std::string& name, int64_t defaultValue) const;
    int64_t getTaskEligiblityCriterion(const std::string& name, int64_t defaultValue) const;
    // Returns one of the quest's texts, or an empty text if the key is unknown.
    std::string getText(const std::string& key) const;
    GenericPrize::Prizes getRewards() const { return rewards; }

    // Unique among the quests of all durations, such as daily and weekly.
    int32_t questID = -1;
    EQuestType questType = EQuestType::ROUND;
    // The screen that the "go" button opens. QuestMainPopupTiles.cpp lists the numbers.
    int32_t questGoButtonDestination = -1;
    // An EQuestTileIconType.
    int32_t questTileIconType = 1;
    EQuestDurationType durationType = EQuestDurationType::DAILY;
    // In seconds since 1970.
    int64_t validityStartTimestamp = -1;
    int64_t validityDuration = -1;
    int64_t numTasksForQuestCompletion = 1;
    // Quests with smaller numbers come first.
    int32_t sortingPriority = 0;
    Criteria questEligibilityCriterionMap;
    Criteria taskEligibilityCriterionMap;
    Texts textMap;
    Texts assetPathMap;
    GenericPrize::Prizes rewards;
};
