/*
 * Builds an event from JSON in two steps: the factory makes an empty object, and populateFromJson
 * fills it and decides whether it is kept. The base class reads its part first, and its result
 * becomes the return value unless a logic_error ends the reading, in which case the result is
 * false and the factory returns null.
 */
#include "Classes/ring_feature/SitNGoEventConfig.h"

#include "Classes/rooms/SitNGoConfig.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

std::shared_ptr<SitNGoEventConfig> SitNGoEventConfig::createFromJsonObject(const rapidjson::Value& json) {
    const auto config = std::make_shared<SitNGoEventConfig>();
    return config->populateFromJson(json) ? config : nullptr;
}

void SitNGoEventConfig::setDefaultValues() {
    GenericFeatureConfig::setDefaultValues();
}

bool SitNGoEventConfig::populateFromJson(const rapidjson::Value& json) {
    const std::pair<std::string&, const char*> texts[] = {
        {eventName, "event_name"},
        {eventTitle, "event_title"},
        {eventSubTitle, "event_sub_title"},
        {eventLeftSubTitle, "event_left_sub_title"},
        {nameOfAnimOnTile, "name_of_anim_on_tile"},
        {leaderboardScoreDurationType, "leaderboardScoreDurationType"},
        {leaderboardName, "leaderboardName"},
    };
    // Emptied first, so reading into the same object twice doesn't leave the old tournaments in
    // front of the new ones.
    sitngoConfigs.clear();
    try {
        const bool complete = GenericFeatureConfig::populateFromJson(json);
        if (json.HasMember("sitngo_configs"))
            for (const auto& tournament : json["sitngo_configs"].GetArray())
                if (auto config = SitNGoConfig::createFromJsonObject(tournament))
                    sitngoConfigs.push_back(std::move(config));
        for (const auto& [text, key] : texts) {
            // Cleared first, so a text whose key is missing can't keep its value from an earlier
            // call.
            text.clear();
            ZvJsonUtils::extractStringFromJson(json, text, key);
        }
        return complete;
    } catch (const std::logic_error&) {
        engine::log("SitNGoEventConfig : populateFromJson : Exception while json parsing");
        return false;
    }
}
