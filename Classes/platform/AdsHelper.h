#pragma once

#include "app_core/ui_core/IAdsHelper.h"

#include <map>
#include <string>

class MyAdsListener;

// Where advertisements would be shown. No network is attached, so there never is one: what is left are the settings,
// the player's consent, and the change of scene that an advertisement would have covered.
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
    // How a player leaves a table: changes to that scene.
    void showFullScreenAd(int scene);

    bool shouldShowRewardVideoButton() const;
    bool isRewardedAdAvailable() const { return false; }
    // Every network that may show one has reported an error.
    bool didRewardAdFail() const;
    void showRewardedAd(int placement);
    int64_t getRewardAmountForVideoAd() const;
    // Pays what the settings say, whatever the network reports. Any thread.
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
    // The player's consent is missing.
    bool forceStopAdmob = false;
    bool forceStopUnity = false;
    bool listenersInitialised = false;
    std::map<std::string, bool> adErrors;
    std::unique_ptr<MyAdsListener> listener;
};
