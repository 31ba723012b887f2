/*
 * Turns a campaign's JSON into a settings object. The base class reads the common fields and alone
 * decides whether the object is accepted. The rewards are read next, then the plain fields, with
 * two tables that link each JSON name to the member it fills. An exception in this second stage is
 * logged and does not cause rejection, so a campaign can be accepted with only part of its own
 * fields filled.
 */
#include "Classes/platform/CrossPromoConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "engine/core/Core.h"

namespace {

constexpr int64_t day = 86400;

// Each row pairs a JSON name with a pointer to the member that receives it, and one loop in
// populateFromJson reads them all. A new text field needs a row here as well as its declaration,
// or it is never read.
constexpr std::pair<const char*, std::string CrossPromoConfig::*> texts[] = {
    {"bundleIdIOS", &CrossPromoConfig::bundleIdIOS},           {"deepLinkIOS", &CrossPromoConfig::deepLinkIOS},
    {"bundleIdAndroid", &CrossPromoConfig::bundleIdAndroid},   {"storeURL", &CrossPromoConfig::storeURL},
    {"youTubeVideoLink", &CrossPromoConfig::youTubeVideoLink}, {"gameName", &CrossPromoConfig::gameName},
    {"bgLocalpath", &CrossPromoConfig::bgLocalpath},           {"videoLocalPath", &CrossPromoConfig::videoLocalPath},
};

constexpr std::pair<const char*, int64_t CrossPromoConfig::*> numbers[] = {
    {"timeIntervalbetweenTwoPopups", &CrossPromoConfig::timeIntervalbetweenTwoPopups},
    {"crossPromoPopupDisplayLimit", &CrossPromoConfig::crossPromoPopupDisplayLimit},
    {"crossPromoConfigVersion", &CrossPromoConfig::crossPromoConfigVersion},
    {"minChipsForPromo", &CrossPromoConfig::minChipsForPromo},
    {"maxChipsForPromo", &CrossPromoConfig::maxChipsForPromo},
    {"minGemsForPromo", &CrossPromoConfig::minGemsForPromo},
    {"maxGemsForPromo", &CrossPromoConfig::maxGemsForPromo},
    {"minXPForPromo", &CrossPromoConfig::minXPForPromo},
    {"maxXPForPromo", &CrossPromoConfig::maxXPForPromo},
};

} // namespace

std::shared_ptr<CrossPromoConfig>
CrossPromoConfig::createFromJsonObject(const rapidjson::Value& json,
                                       const std::shared_ptr<GenericPrizeValidator>& valid) {
    const auto config = std::make_shared<CrossPromoConfig>();
    return config->populateFromJson(json, valid) ? config : nullptr;
}

// The interval is one day, 24 * 60 * 60 = 86400 seconds. The value -1 switches off a limit: the
// display limit and each balance bound are ignored by the eligibility checks when they hold it.
void CrossPromoConfig::setDefaultValues() {
    GenericFeatureConfig::setDefaultValues();
    timeIntervalbetweenTwoPopups = day;
    crossPromoPopupDisplayLimit = -1;
    minChipsForPromo = maxChipsForPromo = minGemsForPromo = maxGemsForPromo = minXPForPromo = maxXPForPromo = -1;
    videoWidth = videoHeight = -1;
}

// Only the fields of GenericFeatureConfig are required. After an error, the remaining fields keep their defaults.
bool CrossPromoConfig::populateFromJson(const rapidjson::Value& json,
                                        const std::shared_ptr<GenericPrizeValidator>& valid) {
    // The result is kept for the end, and reading goes on even if it is false.
    // createFromJsonObject then discards the object.
    const bool accepted = GenericFeatureConfig::populateFromJson(json);
    // Removes rewards from an earlier call, because the loop below only adds or replaces keys and
    // would leave countries that are no longer listed.
    userLocaleAndPromoRewardsMap.clear();
    try {
        if (json.HasMember("userLocaleAndPromoRewardsMap"))
            for (const auto& entry : json["userLocaleAndPromoRewardsMap"].GetObject()) {
                const auto prizes = GenericPrize::createVectorFromJsonObject(entry.value);
                // With a validator, only the prizes it returns are stored. The key is stored even
                // if that list is empty.
                userLocaleAndPromoRewardsMap[entry.name.GetString()] = valid ? valid->getValidRewards(prizes) : prizes;
            }
        for (const auto& [name, member] : texts)
            ZvJsonUtils::extractStringFromJson(json, this->*member, name);
        for (const auto& [name, member] : numbers)
            ZvJsonUtils::extractInt64FromJson(json, this->*member, name);
        ZvJsonUtils::extractFloatFromJson(json, videoWidth, "videoWidth");
        ZvJsonUtils::extractFloatFromJson(json, videoHeight, "videoHeight");
        ZvJsonUtils::extractStringVectorFromJson(json, targetLocalesForCrossPromoOnIOS,
                                                 "targetLocalesForCrossPromoOnIOS");
        ZvJsonUtils::extractStringVectorFromJson(json, targetLocalesForCrossPromoOnAndroid,
                                                 "targetLocalesForCrossPromoOnAndroid");
    } catch (const std::logic_error&) {
        engine::log("CrossPromoConfig: populateFromJson : Exception while json parsing");
    }
    return accepted;
}
