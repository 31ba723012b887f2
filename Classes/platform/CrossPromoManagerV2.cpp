/*
 * Decides whether the current campaign may show its popup and whether the player has earned its
 * reward. The campaign comes from a configuration file, which is parsed again whenever the server
 * data signal reports a change to it. The getters return empty values when there is no campaign or
 * its conditions aren't met. Display count, last display time and campaign version are kept in the
 * preferences, while the collected reward is kept as a future event. The eligibility methods
 * combine these sources without changing them.
 */
#include "Classes/platform/CrossPromoManagerV2.h"

#include "Classes/platform/CrossPromoConfig.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr ECDNConfigType configType = ECDNConfigType::CROSS_PROMO_CONFIG;
constexpr const char* packageKey = "app_bundle_id";
constexpr const char* everyCountry = "ALL";

// Links a currency to the two limits that apply to it, so that one loop can check all balances. A
// further currency needs only a row in the table.
struct BalanceRange {
    ECurrency currency;
    int64_t CrossPromoConfig::* min;
    int64_t CrossPromoConfig::* max;
};
constexpr BalanceRange balanceRanges[] = {
    {ECurrency::COIN, &CrossPromoConfig::minChipsForPromo, &CrossPromoConfig::maxChipsForPromo},
    {ECurrency::GEMS, &CrossPromoConfig::minGemsForPromo, &CrossPromoConfig::maxGemsForPromo},
    {ECurrency::XP, &CrossPromoConfig::minXPForPromo, &CrossPromoConfig::maxXPForPromo},
};

int64_t stored(const char* key, int64_t defaultValue) {
    return GameUserPreferences::Inst().getInt64ForKey(key, defaultValue);
}

} // namespace

CrossPromoManagerV2& CrossPromoManagerV2::getInstance() {
    static CrossPromoManagerV2 instance;
    return instance;
}

CrossPromoManagerV2::CrossPromoManagerV2() {
    refreshes = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        // The signal also reports other data, so both the type and the file have to match.
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == static_cast<int64_t>(configType))
            parseCDNConfigJsonFile();
    });
}

void CrossPromoManagerV2::parseCDNConfigJsonFile() {
    // An invalid file ends the campaign.
    if (const std::string text = readCDNConfigText(configType); !text.empty()) {
        rapidjson::Document document;
        document.Parse(text.c_str());
        config = CrossPromoConfig::createFromJsonObject(document, prizeValidator);
    }
    // An empty text skips the parsing and keeps the earlier campaign, which is then announced
    // again below.
    if (!config)
        return;
    // The listeners receive the campaign as it was when this was queued, and the captured pointer
    // keeps it alive even if the member is replaced before the main thread gets here.
    engine::onMainThread([this, parsed = config] {
        checkAndResetNumTimesCrossPromoPopupSeen();
        SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), true, parsed);
    });
}

void CrossPromoManagerV2::checkAndResetNumTimesCrossPromoPopupSeen() const {
    // Only a higher version passes. With 3 stored and 4 in the file, the count returns to 0 and 4
    // is stored, so the next call stops here. Without a stored version the default -1 lets even
    // version 0 through.
    if (!sanityCheck() || stored(CROSS_PROMO_CONFIG_VERSION, -1) >= config->crossPromoConfigVersion)
        return;
    // Groups the two writes, which belong together: a new version stored without the reset would
    // leave the old count in force.
    const GameUserPreferences::OneWrite together;
    GameUserPreferences::Inst().setInt64ForKey(NUM_TIMES_CROSS_PROMO_POPUP_SEEN, 0);
    GameUserPreferences::Inst().setInt64ForKey(CROSS_PROMO_CONFIG_VERSION, config->crossPromoConfigVersion);
}

bool CrossPromoManagerV2::sanityCheck() const {
    return config && config->allConditionsSatisfied();
}

std::string CrossPromoManagerV2::getCrossPromoAppBundleId() const {
    return sanityCheck() ? config->bundleIdAndroid : "";
}

std::string CrossPromoManagerV2::getCrossPromoStoreLink() const {
    return sanityCheck() ? config->storeURL : "";
}

std::vector<std::string> CrossPromoManagerV2::getTargetLocaleForPromo() const {
    return sanityCheck() ? config->targetLocalesForCrossPromoOnAndroid : std::vector<std::string>();
}

bool CrossPromoManagerV2::isAppInstalled() const {
    return PlatformUtilities::isAppInstalled(getCrossPromoAppBundleId());
}

bool CrossPromoManagerV2::isValidUserLocale() const {
    const std::vector<std::string> targets = getTargetLocaleForPromo();
    // An empty list means that nobody is targeted; reaching everyone takes an explicit "ALL".
    return !targets.empty() && (std::ranges::count(targets, everyCountry) > 0 ||
                                std::ranges::count(targets, AppConfig::getUserBillingLocale()) > 0);
}

bool CrossPromoManagerV2::isAllCurrencyConditionSatisfiedForCrossPromoPopup() const {
    return sanityCheck() && std::ranges::all_of(balanceRanges, [this](const BalanceRange& range) {
               const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(range.currency);
               const int64_t min = (*config).*range.min;
               const int64_t max = (*config).*range.max;
               // With limits of 500 and 1000, a balance of 1000 passes and 1001 fails. A player
               // has to pass for all currencies in the table.
               return (min == -1 || min <= balance) && (max == -1 || balance <= max);
           });
}

bool CrossPromoManagerV2::isCrossPromoRewardsAlreadyCollected() const {
    const auto collected =
        FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::crossPromotionReward);
    // Looking at the first record is enough, because setCrossPromoRewardIsCollected() removes the
    // old ones before it adds its own. A record for another app doesn't count, so a new campaign
    // can pay again.
    return !collected.empty() && collected.front()->getStringFromMap(packageKey, "") == getCrossPromoAppBundleId();
}

// True if the campaign began before the recorded first launch and the player has cleared the app's
// data. In that case an earlier reward may have left no record. Callers must have passed
// sanityCheck() first, since config is used here without a null check.
bool CrossPromoManagerV2::mayHaveHadRewardBefore() const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    return config->getStartTime() < preferences.getFirstLaunchServerTimeStamp() && preferences.didClearData();
}

// The cheapest checks come first.
bool CrossPromoManagerV2::isEliglibleForCrossPromoPopup() const {
    if (!sanityCheck() || mayHaveHadRewardBefore() || !isValidUserLocale() || getCrossPromoAppBundleId().empty() ||
        isAppInstalled() || isCrossPromoRewardsAlreadyCollected())
        return false;
    const int64_t limit = config->crossPromoPopupDisplayLimit;
    const std::string& picture = config->bgLocalpath;
    // With a limit of 3, the popup passes at counts 0, 1 and 2 and stops at 3. The picture has to
    // exist as a file already, so a campaign stays hidden until it does.
    return (limit < 1 || stored(NUM_TIMES_CROSS_PROMO_POPUP_SEEN, 0) < limit) && ZvFileUtils::isPlainPath(picture) &&
           engine::files::exists(picture) && isAllCurrencyConditionSatisfiedForCrossPromoPopup() &&
           GameClock::secondsSince(CROSS_PROMO_POPUP_SEEN_TIME_STAMP) >= config->timeIntervalbetweenTwoPopups;
}

bool CrossPromoManagerV2::isEligibleForRewards() const {
    if (!sanityCheck() || mayHaveHadRewardBefore())
        return false;
    // The time stamp is -1 if no display was ever recorded, so a player who installed the app
    // without seeing the popup gets no reward. Display limit and balances don't matter here, as
    // they only restrict the popup.
    return isAppInstalled() && isValidUserLocale() && stored(CROSS_PROMO_POPUP_SEEN_TIME_STAMP, -1) != -1 &&
           !isCrossPromoRewardsAlreadyCollected();
}

GenericPrize::Prizes CrossPromoManagerV2::getCrossPromoRewardsForUser() const {
    if (!sanityCheck())
        return {};
    const auto& rewards = config->userLocaleAndPromoRewardsMap;
    const std::string country = AppConfig::getUserBillingLocale();
    // An exact key wins, even if its prize list is empty. Next come the combined keys: for "CA",
    // the key "CA|US" is split into "CA" and "US" and matches. If several match, the first in the
    // map's sorted order is used, and "default" is the last resort.
    if (const auto own = rewards.find(country); own != rewards.end())
        return own->second;
    for (const auto& [countries, prizes] : rewards)
        if (std::ranges::count(Utils::split(countries, '|'), country) > 0)
            return prizes;
    const auto usual = rewards.find("default");
    return usual == rewards.end() ? GenericPrize::Prizes() : usual->second;
}

// Replaces any earlier record, so that one remains for isCrossPromoRewardsAlreadyCollected() to
// compare. It only notes the collection and pays nothing.
void CrossPromoManagerV2::setCrossPromoRewardIsCollected(const std::string& packageId) const {
    FutureEventsManager& store = FutureEventsManager::getInstance();
    store.clearAllFutureEventsByType(FutureEventTypes::crossPromotionReward);
    const auto record = store.createFutureEvent(FutureEventTypes::crossPromotionReward);
    record->addStringToMap(packageKey, packageId);
    record->expiryTime = -1;
    store.addFutureEvent(record);
    // Comes last, so that the file includes the new record; without it the collection could be
    // forgotten after a restart.
    store.saveToFile();
}
