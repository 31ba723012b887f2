#pragma once

#include "Classes/quests/EQuestDurationType.h"
#include "Classes/quests/EQuestType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

class GenericPrizeValidator;

// A short goal that pays a reward: what counts for it, how often, and who may get it. Never changes once it was read.
class Quest {
public:
    using Criteria = std::map<std::string, int64_t>;
    using Texts = std::map<std::string, std::string>;

    // A quest that was read only in part is one too, with defaults from the first missing member on. A value that is no
    // object throws.
    static std::shared_ptr<Quest> createFromJsonObject(const rapidjson::Value& json,
                                                       const std::shared_ptr<GenericPrizeValidator>& validator);
    static std::vector<std::shared_ptr<Quest>>
    createVectorFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    // True when all that a quest needs was there.
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues() { *this = Quest(); }

    // What the player must have to get the quest, and an event to count for it. A name that is absent sets no limit.
    int64_t getQuestEligiblityCriterion(const std::string& name, int64_t defaultValue) const;
    int64_t getTaskEligiblityCriterion(const std::string& name, int64_t defaultValue) const;
    // Empty when absent.
    std::string getText(const std::string& key) const;
    GenericPrize::Prizes getRewards() const { return rewards; }

    // Unique over all durations.
    int32_t questID = -1;
    EQuestType questType = EQuestType::ROUND;
    // Where the button "go" leads to; QuestMainPopup lists them.
    int32_t questGoButtonDestination = -1;
    // An EQuestTileIconType.
    int32_t questTileIconType = 1;
    EQuestDurationType durationType = EQuestDurationType::DAILY;
    // Unix seconds.
    int64_t validityStartTimestamp = -1;
    int64_t validityDuration = -1;
    int64_t numTasksForQuestCompletion = 1;
    // Smaller comes first.
    int32_t sortingPriority = 0;
    Criteria questEligibilityCriterionMap;
    Criteria taskEligibilityCriterionMap;
    Texts textMap;
    Texts assetPathMap;
    GenericPrize::Prizes rewards;
};
