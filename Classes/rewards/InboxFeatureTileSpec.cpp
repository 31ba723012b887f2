/*
 * Builds inbox messages, either from a type and two texts or from a JSON object in the
 * configuration. A JSON message needs an id, a type and a title. The results of the other reads
 * are ignored, so a message without them is still accepted.
 */
#include "Classes/rewards/InboxFeatureTileSpec.h"

#include "app_core/text/ZvJsonUtils.h"

InboxFeatureTileSpec::InboxFeatureTileSpec(EInboxTileType type, std::string titleText, std::string messageText)
    : tileType(type), title(std::move(titleText)), message(std::move(messageText)) {}

std::shared_ptr<InboxFeatureTileSpec> InboxFeatureTileSpec::create(EInboxTileType type, const std::string& title,
                                                                   const std::string& message) {
    // The new message has an empty uniqueID. The player's records are matched by that id, so the
    // caller must set it before the message can have a record of its own.
    return std::make_shared<InboxFeatureTileSpec>(type, title, message);
}

std::shared_ptr<InboxFeatureTileSpec> InboxFeatureTileSpec::createFromJsonObject(const rapidjson::Value& json) {
    const auto rewards = json.FindMember("rewards");
    using Json = ZvJsonUtils;
    const auto tile = std::make_shared<InboxFeatureTileSpec>();
    // The -1 never reaches a finished message, since a failed read of the type returns null below.
    int64_t type = -1;
    if (!Json::extractStringFromJson(json, tile->uniqueID, "uniqueID") ||
        !Json::extractInt64FromJson(json, type, "tileType") || !Json::extractStringFromJson(json, tile->title, "title"))
        return nullptr;
    // The number isn't compared with the known types. The base InboxTileActionHandler does nothing
    // on a tap for a type that it has no case for.
    tile->tileType = EInboxTileType{static_cast<int32_t>(type)};

    // Pairs each JSON key with the member that it fills. The pointers lead into `tile`, which
    // lives until the method returns.
    const std::pair<const char*, std::string*> texts[] = {
        {"message", &tile->message},
        {"buttonText", &tile->buttonText},
        {"backgroundImagePath", &tile->backgroundImagePath},
        {"tileIconImagePath", &tile->tileIconImagePath},
        {"miscStr1", &tile->miscStr1},
        {"miscStr2", &tile->miscStr2},
        {"miscStr3", &tile->miscStr3},
    };
    for (const auto& [key, text] : texts)
        Json::extractStringFromJson(json, *text, key);
    const std::pair<const char*, int64_t*> numbers[] = {
        {"popupID", &tile->popupID},         {"sortingPriority", &tile->sortingPriority},
        {"startTime", &tile->startTime},     {"endTime", &tile->endTime},
        {"miscNumber1", &tile->miscNumber1}, {"miscNumber2", &tile->miscNumber2},
        {"miscNumber3", &tile->miscNumber3},
    };
    for (const auto& [key, number] : numbers)
        Json::extractInt64FromJson(json, *number, key);
    Json::extractBoolFromJson(json, tile->isInternetRequired, "isInternetRequired");
    Json::extractStringVectorFromJson(json, tile->tags, "tags");
    Json::extractInt32VectorFromJson(json, tile->validOsTypes, "validOsTypes");
    Json::extractInt32VectorFromJson(json, tile->validAppIds, "validAppIds");
    Json::extractInt64MapFromJson(json, tile->userEligibilityCriteriaMap, "userEligibilityCriteriaMap");
    // If "rewards" is missing or isn't an array, the list stays empty, and collectRewards then
    // returns without a claim.
    if (rewards != json.MemberEnd() && rewards->value.IsArray())
        tile->rewards = GenericPrize::createVectorFromJsonObject(rewards->value);
    return tile;
}
