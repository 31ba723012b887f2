/*
 * Decides from the configuration, the consent switches and the recorded errors whether rewarded
 * videos can be offered, and credits coins for a completed one. Requests to load or show a video
 * do nothing, and the full-screen call goes straight to the scene change. One instance owns the
 * listener and the error map.
 */
#include "Classes/platform/AdsHelper.h"

#include "Classes/platform/MyAdsListener.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

namespace {

// The names by which the advertising networks know the videos that earn a reward.
constexpr const char* unityUnit = "rewardedVideo";
constexpr const char* admobUnit = "rewarded_ad_video";

} // namespace

AdsHelper::AdsHelper() : listener(std::make_unique<MyAdsListener>()) {
    engine::log("AdsHelper: _listener initialized");
}

// Defined here because unique_ptr needs the complete type of MyAdsListener to delete it, and the
// header only declares that class.
AdsHelper::~AdsHelper() = default;

AdsHelper& AdsHelper::Ins() {
    static AdsHelper instance;
    return instance;
}

void AdsHelper::cacheRequiredAds(const std::string&) {}

void AdsHelper::showFullScreenAd(int scene) {
    engine::log("AdsHelper: showFullScreenAd()");
    BaseSceneManager::getInst()->changeScene(scene);
}

bool AdsHelper::shouldShowRewardVideoButton() const {
    const AppConfig& config = AppConfig::Ins();
    return config.rewarded_videos_enabledv2 && ((config.admob_rewarded_ad_enabled && !forceStopAdmob) ||
                                                (config.unity_rewarded_ad_enabled && !forceStopUnity));
}

// A unit without an entry counts as not failed. The lookup uses find() because operator[] would
// add an entry.
bool AdsHelper::didFail(const std::string& adUnit) const {
    const auto error = adErrors.find(adUnit);
    return error != adErrors.end() && error->second;
}

// A network that is switched off counts as failed. If only Unity is enabled, an error for its unit
// is enough; if neither is enabled, the result is true without any error.
bool AdsHelper::didRewardAdFail() const {
    const AppConfig& config = AppConfig::Ins();
    return (!config.unity_rewarded_ad_enabled || didFail(unityUnit)) &&
           (!config.admob_rewarded_ad_enabled || didFail(admobUnit));
}

void AdsHelper::showRewardedAd(int) {}

int64_t AdsHelper::getRewardAmountForVideoAd() const {
    return AppConfig::Ins().rewarded_video_amount;
}

void AdsHelper::giveRewardOnVideoComplete(const std::string& rewardName, const std::string& currency, double amount) {
    // The strings are captured by value because the caller's may be gone when this runs. The
    // reward is also read at that time, not when the call is made.
    engine::onMainThread([this, rewardName, currency, amount] {
        const int64_t reward = getRewardAmountForVideoAd();
        engine::log("AdsHelper::giveRewardOnVideoComplete(), name = %s, currency = %s, amount-from-admob = %f, "
                    "actual-amount : %lld",
                    rewardName.c_str(), currency.c_str(), amount, static_cast<long long>(reward));
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, reward, ECurrencySource::VIDEO_ADD_REWARD,
                                                             {}, 0);
    });
}
