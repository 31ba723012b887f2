/*
 * Checks when a rewarded video is offered, when the ads count as failed, and what happens once an
 * ad ends. The first two tests set switches in the AppConfig and AdsHelper singletons and read the
 * answer directly. The third launches the game and advances its time to watch the change of scene
 * and the payment.
 */
#include "Classes/platform/AdsHelper.h"

#include "Classes/platform/MyAdsListener.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

TEST(AdsHelper, OffersVideosOnlyIfANetworkCanShowThem) {
    GameRig game;
    AppConfig& config = AppConfig::Ins();
    AdsHelper& ads = AdsHelper::Ins();
    // Whether videos and each network are enabled, whether each network is stopped because consent is missing, and
    // whether the player must be offered a video.
    struct Case {
        bool videos, admob, unity, admobStopped, unityStopped, offered;
    };
    // A stop affects only its own network. In the third case Unity is stopped but AdMob is
    // enabled, so a video is offered; in the fourth AdMob is the only enabled network and is
    // stopped, so none is.
    constexpr Case cases[] = {
        {false, true, true, false, false, false}, {true, false, false, false, false, false},
        {true, true, false, false, true, true},   {true, true, false, true, false, false},
        {true, false, true, true, false, true},   {true, true, true, true, true, false},
    };
    for (const Case& c : cases) {
        config.rewarded_videos_enabledv2 = c.videos;
        config.admob_rewarded_ad_enabled = c.admob;
        config.unity_rewarded_ad_enabled = c.unity;
        ads.setForceStopAdmobGDPR(c.admobStopped);
        ads.setForceStopUnityGDPR(c.unityStopped);
        // The pointer difference is the index of the case, printed if the check fails.
        EXPECT_EQ(ads.shouldShowRewardVideoButton(), c.offered) << &c - cases;
    }
}

TEST(AdsHelper, FailsOnlyIfEveryEnabledNetworkHasFailed) {
    GameRig game;
    AppConfig& config = AppConfig::Ins();
    AdsHelper& ads = AdsHelper::Ins();
    EXPECT_TRUE(ads.didRewardAdFail()) << "there is no network";
    config.unity_rewarded_ad_enabled = true;
    EXPECT_FALSE(ads.didRewardAdFail());
    ads.setAdError("rewardedVideo", true);
    EXPECT_TRUE(ads.didRewardAdFail());
    config.admob_rewarded_ad_enabled = true;
    // AdMob has no error yet, so enabling it ends the failure although Unity's error remains.
    EXPECT_FALSE(ads.didRewardAdFail());
    ads.setAdError("rewarded_ad_video", true);
    EXPECT_TRUE(ads.didRewardAdFail());
}

TEST(AdsHelper, OpensTheNextSceneAndPaysTheReward) {
    GameRig game;
    game.launch();
    GameRig::open(SceneEnum::LOGIN);
    AdsHelper& ads = AdsHelper::Ins();
    ads.showFullScreenAd(SceneEnum::MAIN_MENU);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, 0, ECurrencySource::UNKOWN);
    // The reward arrives on another thread, and the balance is read after one frame. The amount of
    // 1e9 given here must not be paid, since the configured amount counts.
    std::thread([&] { ads.giveRewardOnVideoComplete("video", "gold", 1e9); }).join();
    engine::testing::step();
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), AppConfig::Ins().rewarded_video_amount);

    // Closing an ad and the timeout both lead to the next scene, but only the first of them counts.
    ads.getListener()->setSceneToShowOnAdClose(SceneEnum::LOGIN);
    ads.getListener()->setTimeoutSceneChange();
    // The timeout must fire between 4 and 6 seconds after it was set.
    game.advance(4);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
    game.advance(2);
    EXPECT_EQ(GameRig::scene(), SceneEnum::LOGIN);
    GameRig::open(SceneEnum::MAIN_MENU);
    // The timeout has used up the scene to show, so closing the ad now must not open LOGIN again.
    ads.getListener()->changeSceneOnAdClose();
    game.advance(0.1);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}
