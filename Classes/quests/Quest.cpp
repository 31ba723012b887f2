/*
 * Builds quests from parsed JSON. Both factory functions end in populateFromJson, which resets the
 * quest, reads the required members in a fixed order, then the optional ones, and last passes the
 * rewards through the validator. The getters look up names in the maps that were filled there.
 */
#include "Classes/quests/Quest.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"

namespace {

// Seconds for which a quest is valid: 350 days. Used instead of the duration in the file.
constexpr int64_t validitySeconds = 30240000;

// Uses find because operator[] would insert a missing name and doesn't work on a const map.
// Returns a copy, so the result outlives a temporary fallback.
template <typename Map>
typename Map::mapped_type valueOr(const Map& map, const std::string& name, const typename Map::mapped_type& fallback) {
    const auto found = map.find(name);
    return found == map.end() ? fallback : found->second;
}

} // namespace

std::shared_ptr<Quest> Quest::createFromJsonObject(const rapidjson::Value& json,
                                                   const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto quest = std::make_shared<Quest>();
    quest->populateFromJson(json, validator);
    return quest;
}

std::vector<std::shared_ptr<Quest>>
Quest::createVectorFromJsonObject(const rapidjson::Value& json,
                                  const std::shared_ptr<GenericPrizeValidator>& validator) {
    std::vector<std::shared_ptr<Quest>> quests;
    // Anything but an array, such as null, gives an empty list. An element that isn't an object
    // makes populateFromJson throw, and then the whole list is lost.
    if (!json.IsArray())
        return quests;
    for (const rapidjson::Value& element : json.GetArray())
        quests.push_back(createFromJsonObject(element, validator));
    return quests;
}

bool Quest::populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator) {
    // Clears what an earlier call has read, since members that are missing below aren't written.
    setDefaultValues();
    // Throws if the value isn't an object.
    const auto prizes = json.FindMember("rewards");

    // Reading stops at the first missing member.
    int32_t type = static_cast<int32_t>(questType);
    // Both enums are read through integers that start at the defaults, so a missing member leaves
    // ROUND or DAILY. Numbers that the enum doesn't name are accepted here.
    int32_t duration = static_cast<int32_t>(durationType);
    const auto need = [&json](auto extract, auto& out, const char* key) {
        return ZvJsonUtils::extractRequired(extract, json, out, key);
    };
    // The order matters. If "durationType" is missing, the ID and the type are set, but all four
    // maps stay empty.
    const bool isComplete =
        need(ZvJsonUtils::extractInt32FromJson, questID, "questID") &&
        need(ZvJsonUtils::extractInt32FromJson, type, "questType") &&
        need(ZvJsonUtils::extractInt32FromJson, duration, "durationType") &&
        need(ZvJsonUtils::extractInt64FromJson, validityStartTimestamp, "validityStartTimestamp") &&
        need(ZvJsonUtils::extractInt64FromJson, validityDuration, "validityDuration") &&
        need(ZvJsonUtils::extractInt64FromJson, numTasksForQuestCompletion, "numTasksForQuestCompletion") &&
        need(ZvJsonUtils::extractInt64MapFromJson, questEligibilityCriterionMap, "questEligibilityCriterionMap") &&
        need(ZvJsonUtils::extractInt64MapFromJson, taskEligibilityCriterionMap, "taskEligibilityCriterionMap") &&
        need(ZvJsonUtils::extractStringMapFromJson, textMap, "textMap") &&
        need(ZvJsonUtils::extractStringMapFromJson, assetPathMap, "assetPathMap");
    questType = EQuestType{type};
    durationType = EQuestDurationType{duration};
    // Replaces the value from the file, which must be present but has no effect. Also applies when
    // reading stopped early.
    validityDuration = validitySeconds;

    // These members are optional, so their results don't affect the return value.
    ZvJsonUtils::extractInt32FromJson(json, sortingPriority, "sortingPriority");
    ZvJsonUtils::extractInt32FromJson(json, questGoButtonDestination, "questGoButtonDestination");
    ZvJsonUtils::extractInt32FromJson(json, questTileIconType, "questTileIconType");

    // Without a validator the quest has no rewards, and QuestEligibilityHelper then refuses it.
    if (prizes != json.MemberEnd() && validator)
        rewards = validator->getValidRewards(GenericPrize::createVectorFromJsonObject(prizes->value));
    return isComplete;
}

int64_t Quest::getQuestEligiblityCriterion(const std::string& name, int64_t defaultValue) const {
    return valueOr(questEligibilityCriterionMap, name, defaultValue);
}

int64_t Quest::getTaskEligiblityCriterion(const std::string& name, int64_t defaultValue) const {
    return valueOr(taskEligibilityCriterionMap, name, defaultValue);
}

std::string Quest::getText(const std::string& key) const {
    return valueOr(textMap, key, "");
}
