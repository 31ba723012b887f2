#pragma once

#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/wallet/GenericPrize.h"

class GenericPrizeValidator;

// A campaign for another of our games: who sees it, how often, with which pictures and for what reward.
class CrossPromoConfig : public GenericFeatureConfig {
public:
    // Returns null if the fields of GenericFeatureConfig are incomplete. Other fields keep their defaults if they have
    // the wrong type. If `valid` is null, all prizes are accepted.
    static std::shared_ptr<CrossPromoConfig> createFromJsonObject(const rapidjson::Value& json,
                                                                  const std::shared_ptr<GenericPrizeValidator>& valid);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& valid);
    void setDefaultValues() override;

    // Rewards by billing country. A key may contain several countries, separated by "|", or be "default".
    std::map<std::string, GenericPrize::Prizes> userLocaleAndPromoRewardsMap;
    std::string videoLocalPath;
    // Size of the video on the screen, in the units by which nodes are placed.
    float videoWidth = -1;
    float videoHeight = -1;
    std::string bgLocalpath;
    std::string bundleIdIOS;
    std::string deepLinkIOS;
    std::string bundleIdAndroid;
    std::string storeURL;
    std::string youTubeVideoLink;
    std::string gameName;
    std::vector<std::string> targetLocalesForCrossPromoOnIOS;
    // Countries whose players see the campaign. "ALL" stands for every country.
    std::vector<std::string> targetLocalesForCrossPromoOnAndroid;
    // Minimum seconds between two popups.
    int64_t timeIntervalbetweenTwoPopups = 86400;
    // How often the popup may be shown. There is no limit if this is less than 1.
    int64_t crossPromoPopupDisplayLimit = -1;
    // A higher version restarts the count of how often the popup was shown.
    int64_t crossPromoConfigVersion = 0;
    // The campaign is only shown to players whose balances are within these limits, inclusive. -1 means no limit.
    int64_t minChipsForPromo = -1;
    int64_t maxChipsForPromo = -1;
    int64_t minGemsForPromo = -1;
    int64_t maxGemsForPromo = -1;
    int64_t minXPForPromo = -1;
    int64_t maxXPForPromo = -1;
};
