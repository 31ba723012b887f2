#pragma once

#include "Classes/rewards/EInboxTileType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

// An inbox message from the configuration. Doesn't change after reading.
class InboxFeatureTileSpec {
public:
    InboxFeatureTileSpec() = default;
    InboxFeatureTileSpec(EInboxTileType type, std::string titleText, std::string messageText);

    static std::shared_ptr<InboxFeatureTileSpec> create(EInboxTileType type, const std::string& title,
                                                        const std::string& message);
    // Returns null if the id, the type or the title is missing. Throws if the value isn't an object.
    static std::shared_ptr<InboxFeatureTileSpec> createFromJsonObject(const rapidjson::Value& json);

    std::string getBackgroundImagePath() const { return backgroundImagePath; }
    std::string getTileIconImagePath() const { return tileIconImagePath; }
    const std::map<std::string, int64_t>& getEligibilityCriteriaMap() const { return userEligibilityCriteriaMap; }

    EInboxTileType tileType = EInboxTileType::UNKNOWN;
    // Identifies the message in the player's records, even if its other members change.
    std::string uniqueID;
    int64_t popupID = -1;
    // Messages with higher numbers come first.
    int64_t sortingPriority = 0;
    std::string title;
    std::string message;
    std::string buttonText;
    // In seconds since 1970, by the server's clock. Both are inclusive. -1 means no limit.
    int64_t startTime = -1;
    int64_t endTime = -1;
    std::vector<std::string> tags;
    // The operating systems and apps in which the message is shown. An empty list means all.
    std::vector<int32_t> validOsTypes;
    std::vector<int32_t> validAppIds;
    bool isInternetRequired = false;
    // A product id or a URL, depending on the type.
    std::string miscStr1;
    std::string miscStr2;
    std::string miscStr3;
    // The tab to open, if the message opens the shop.
    int64_t miscNumber1 = -1;
    int64_t miscNumber2 = -1;
    int64_t miscNumber3 = -1;
    std::string backgroundImagePath;
    std::string tileIconImagePath;
    GenericPrize::Prizes rewards;
    std::map<std::string, int64_t> userEligibilityCriteriaMap;
};
