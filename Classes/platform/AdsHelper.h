#pragma once

#include "app_core/ui_core/IAdsHelper.h"

#include <map>
#include <string>

class MyAdsListener;

// Manages advertisements. There is no advertising network, so none is ever shown. What remains are the settings, the
// player's consent, and the scene change that an advertisement would cover.
class AdsHelper : public IAdsHelper {
public:
    static AdsHelper& Ins();
    ~AdsHelper() override;

    bool get_disabled() const { return disabled; }
    void set_disabled(bool value) { disabled = value; }

    void checkAndShowAds() override {}
    bool canAdsBeShown() const { return false; }
    void cacheInterstitialAds() {}
    void cacheRequiredAds(const std::string& placement);
    // Called when a player leaves a table. Changes to the scene immediately, without an advertisement.
    void showFullScreenAd(int scene);

    bool shouldShowRewardVideoButton() const;
    bool isRewardedAdAvailable() const { return false; }
    // Returns true if all enabled networks have reported an error.
    bool didRewardAdFail() const;
    void showRewardedAd(int placement);
    int64_t getRewardAmountForVideoAd() const;
    // Pays the amount in the configuration, whatever the network reports. Thread-safe.
    void giveRewardOnVideoComplete(const std::string& rewardName, const std::string& currency, double amount);

    void setAdError(const std::string& adUnit, bool failed) { adErrors[adUnit] = failed; }
    MyAdsListener* getListener() const { return listener.get(); }
    void checkAndInitListeners() { listenersInitialised = true; }
    void setForceStopAdmobGDPR(bool stop) { forceStopAdmob = stop; }
    void setForceStopUnityGDPR(bool stop) { forceStopUnity = stop; }

private:
    AdsHelper();
    bool didFail(const std::string& adUnit) const;

    bool disabled = false;
    // True if the advertising network must not be used, because the player hasn't consented to it.
    bool forceStopAdmob = false;
    bool forceStopUnity = false;
    bool listenersInitialised = false;
    std::map<std::string, bool> adErrors;
    std::unique_ptr<MyAdsListener> listener;
};
