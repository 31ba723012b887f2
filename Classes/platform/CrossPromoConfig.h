#pragma once

#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/wallet/GenericPrize.h"

class GenericPrizeValidator;

// Which other game of ours is recommended, to whom, how often, with which pictures and for what reward.
class CrossPromoConfig : public GenericFeatureConfig {
public:
    // Null when the common part is incomplete. A member of the wrong kind keeps its default. Without a validator all
    // prizes count.
    static std::shared_ptr<CrossPromoConfig> createFromJsonObject(const rapidjson::Value& json,
                                                                  const std::shared_ptr<GenericPrizeValidator>& valid);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& valid);
    void setDefaultValues() override;

    // By the country of payment, several of them joined by "|", or "default".
    std::map<std::string, GenericPrize::Prizes> userLocaleAndPromoRewardsMap;
    std::string videoLocalPath;
    // In units of the screen.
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
    // "ALL" is every country.
    std::vector<std::string> targetLocalesForCrossPromoOnAndroid;
    // Seconds.
    int64_t timeIntervalbetweenTwoPopups = 86400;
    // Below 1 there is no limit.
    int64_t crossPromoPopupDisplayLimit = -1;
    // A higher one counts its showings anew.
    int64_t crossPromoConfigVersion = 0;
    // Bounds included, -1 is none.
    int64_t minChipsForPromo = -1;
    int64_t maxChipsForPromo = -1;
    int64_t minGemsForPromo = -1;
    int64_t maxGemsForPromo = -1;
    int64_t minXPForPromo = -1;
    int64_t maxXPForPromo = -1;
};
