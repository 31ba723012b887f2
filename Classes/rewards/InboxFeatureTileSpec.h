#pragma once

#include "Classes/rewards/EInboxTileType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

// One message of the inbox, as the configuration has it. Nobody changes one after it was read.
class InboxFeatureTileSpec {
public:
    InboxFeatureTileSpec() = default;
    InboxFeatureTileSpec(EInboxTileType type, std::string titleText, std::string messageText);

    static std::shared_ptr<InboxFeatureTileSpec> create(EInboxTileType type, const std::string& title,
                                                        const std::string& message);
    // Null without an id, a type or a title. A value that is no object throws.
    static std::shared_ptr<InboxFeatureTileSpec> createFromJsonObject(const rapidjson::Value& json);

    std::string getBackgroundImagePath() const { return backgroundImagePath; }
    std::string getTileIconImagePath() const { return tileIconImagePath; }
    const std::map<std::string, int64_t>& getEligibilityCriteriaMap() const { return userEligibilityCriteriaMap; }

    EInboxTileType tileType = EInboxTileType::UNKNOWN;
    // Names the message to the player's records, whatever else changes about it.
    std::string uniqueID;
    int64_t popupID = -1;
    // Higher comes first.
    int64_t sortingPriority = 0;
    std::string title;
    std::string message;
    std::string buttonText;
    // Seconds of the server's time, both included; -1 is no bound.
    int64_t startTime = -1;
    int64_t endTime = -1;
    std::vector<std::string> tags;
    // Empty allows all.
    std::vector<int32_t> validOsTypes;
    std::vector<int32_t> validAppIds;
    bool isInternetRequired = false;
    // A product or an address, by the type.
    std::string miscStr1;
    std::string miscStr2;
    std::string miscStr3;
    // The tab of the shop.
    int64_t miscNumber1 = -1;
    int64_t miscNumber2 = -1;
    int64_t miscNumber3 = -1;
    std::string backgroundImagePath;
    std::string tileIconImagePath;
    GenericPrize::Prizes rewards;
    std::map<std::string, int64_t> userEligibilityCriteriaMap;
};
