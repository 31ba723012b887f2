/*
 * Checks how inviting friends pays, from the progress towards the next milestone to the reward for
 * an entered code. The fixture replaces the HTTP layer with a handler that serves the feature's
 * real configuration and builds the other answers from two fields, which the tests change between
 * requests. refer() changes the number of friends and makes the app fetch it. The tests then open
 * popups, tap their buttons and compare the wallet, mainly to show that a reward is paid once even
 * after errors or slow answers. The last test leaves the fixture out to see the error message.
 */
#include "Classes/social/FacebookInvitePopup.h"
#include "Classes/social/ReferralMainPopup.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/ReferralFeatureConfig.h"
#include "app_core/account/ResponseOnReferralCodeEntered.h"
#include "app_core/account/UserReferralInfo.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "tests/GameRig.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

class ReferralPopups : public testing::Test {
protected:
    ReferralPopups() {
        GameRig::answer("isConnectedToInternet", true);
        GameRig::setUserId(42);
        game.launchIntoLobby();
        // The popups must show the content of the local backend.
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            // Blocks while a test holds the lock, which delays the response. This works because
            // requests are handled on another thread; on the test's own thread, waiting for this
            // lock would never end.
            const std::lock_guard waiting(serverIsSlow);
            const std::string& address = request->url();
            // The first matching part of the address decides. The fields are read for each
            // request, so a test can change the answer at any time before the next one. An empty
            // body becomes a 404.
            const std::string body = address.find("REFERRAL") != std::string::npos
                                         ? content.json("features/REFERRAL.json").value_or("")
                                     : address.find("createOrGetReferralInfo") != std::string::npos
                                         ? fmt::format(R"({{"userId":42,"numUsersReferred":{}}})", friends)
                                     : address.find("getAndClaim") != std::string::npos ? rewards
                                                                                        : "";
            return engine::make<engine::HttpResponse>(request, body.empty() ? 404 : 200, body);
        });
        // Comes after the handler is set, so that the configuration is the one from the local
        // backend.
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::REFERRAL);
        wait();
    }
    // Waits for the running requests, then lets the game run briefly so that the screen can show
    // the result.
    void wait() const {
        EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
        game.advance(0.1);
    }
    void refer(int64_t count) {
        friends = count;
        // Makes the previously fetched info outdated, otherwise the check below could keep the old
        // number of friends.
        engine::testing::moveClocks(1000);
        ReferralDataManager::getInstance().checkAndFetchReferralInfoFromServer();
        wait();
        // New friends can bring up a popup of their own. It is closed here, so that a test starts
        // without one on top.
        while (game.popups() > 0)
            game.back();
    }

    // This field and the ones up to the lock are declared before the game, so they exist before it
    // starts and outlive it. The handler uses them for as long as the game may send requests.
    backend::Content content{inSource("/backend/content"), [] { return std::string("http://here"); }};
    int64_t friends = 0;
    std::string rewards = "[]";
    // While this is locked, the server doesn't respond.
    std::mutex serverIsSlow;
    GameRig game;
};

} // namespace

TEST_F(ReferralPopups, ShowTheRewardForTheNextFriends) {
    // The number of friends, the label, the goal and its prize. With 1 friend the next milestone
    // is 3, so 2 more are needed; with 19 it is 20. At 20 no milestone is left, and the empty goal
    // means that the line must be hidden.
    const std::tuple<int64_t, const char*, const char*, const char*> cases[] = {
        {0, "Friends invited: 0", "Help 1 more friend join & ", "win 100K Chips"},
        {1, "Friends invited: 1", "Help 2 more friends join & ", "win 200K Chips"},
        {19, "Friends invited: 19", "Help 1 more friend join & ", "win 1M Chips"},
        {20, "Friends invited: 20", "", ""},
    };
    rewards =
        R"([{"userReferralRewardId":9,"rewardAmount":100000,"rewardType":1,"numUsersReferred":1,"claimed":false}])";
    for (const auto& [count, said, goal, prize] : cases) {
        SCOPED_TRACE(count);
        refer(count);
        const auto popup = ReferralMainPopup::show(0);
        game.advance(3);
        EXPECT_EQ(game.text("you_have_invited_label"), said);
        EXPECT_EQ(game.shows("t1"), *goal != 0);
        if (*goal) {
            EXPECT_EQ(game.text("t1"), goal);
            EXPECT_EQ(game.text("ListView_2/t2"), prize);
        }
        // The reward of the first milestone can be collected as soon as it's reached.
        EXPECT_EQ(game.shows("claim_button"), count > 0);
    }
}

TEST_F(ReferralPopups, LetThePlayerCollectAMilestoneAgainAfterAnError) {
    const auto reward = [](bool isClaimed) {
        return fmt::format(R"([{{"userReferralRewardId":9,"rewardAmount":100000,"rewardType":1,"numUsersReferred":1,)"
                           R"("claimed":{}}}])",
                           isClaimed);
    };
    rewards = reward(false);
    refer(1);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, 1000, ECurrencySource::INIT_USER_BALANCE);
    const auto popup = ReferralMainPopup::show(0);
    game.advance(3);
    // The first answer says that the reward is still unclaimed, so the tap must pay nothing and
    // leave the button usable. The second one confirms the claim and pays 100,000, once in total.
    for (const bool isClaimed : {false, true}) {
        rewards = reward(isClaimed);
        game.tap("claim_button");
        wait();
        game.advance(1);
    }
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 1000 + 100'000);
}

TEST_F(ReferralPopups, AnnounceChipsThatAreStillOnTheirWay) {
    rewards =
        R"([{"userReferralRewardId":9,"rewardAmount":100000,"rewardType":1,"numUsersReferred":1,"claimed":false}])";
    refer(1);
    const auto popup = ReferralMainPopup::show(0);
    game.advance(3);
    {
        // Taken before the tap, so the claim can't be answered within this block, however fast the
        // server is.
        const std::lock_guard slow(serverIsSlow);
        game.tap("claim_button");
        game.advance(5.5);
        const auto texts = GameRig::textsOn(engine::runningScene());
        // The wait must be explained once, and it must not be presented as an error.
        EXPECT_EQ(std::ranges::count(texts, "Your chips will come as soon as the server responds."), 1);
        EXPECT_EQ(std::ranges::count(texts, "Error Occurred!"), 0);
        game.savePicture("referral_claim_is_slow");
    }
    // Has to stay outside the block: while the lock is held, the request can't finish and the wait
    // would fail.
    wait();
}

TEST_F(ReferralPopups, CountOnlyUnclaimedRewards) {
    // Both rewards are worth 50,000, but the first is claimed. A popup that counted both would
    // show 2 friends and 100,000.
    rewards = R"([{"userReferralRewardId":1,"rewardAmount":50000,"claimed":true},
                  {"userReferralRewardId":2,"rewardAmount":50000,"claimed":false}])";
    refer(2);
    ASSERT_TRUE(ReferralPopupHelper::checkAndShowRewardsPopupForInviter());
    game.advance(2);
    EXPECT_EQ(game.text("subtitle_label"), "1 friend has accepted your invitation.");
    EXPECT_EQ(game.text("chips_amount"), "50,000");
    // The unclaimed reward is still there, so the missing connection alone must keep the popup
    // away.
    GameRig::answer("isConnectedToInternet", false);
    EXPECT_FALSE(ReferralPopupHelper::checkAndShowRewardsPopupForInviter());
}

// The player closed the popup of a reward without collecting the chips.
TEST_F(ReferralPopups, AreMarkedInTheLobbyWhileChipsWait) {
    const std::tuple<int, bool, const char*> cases[] = {
        {0, false, "referral_node"}, {0, true, ""}, {1, false, "referral_node"}, {1, true, ""}};
    for (const auto& [type, isClaimed, icon] : cases) {
        // The id is the number of friends that refer() sets next, so the passes use 1 to 4 and a
        // reward can't be confused with that of an earlier pass.
        rewards = fmt::format(R"([{{"userReferralRewardId":{},"rewardAmount":50000,"rewardType":{},"claimed":{}}}])",
                              friends + 1, type, isClaimed);
        refer(friends + 1);
        EXPECT_EQ(ZvUI::findNodeWithName(game.node("referral_node"), "notif_icon")->visible(), !isClaimed);
        // The lobby's gift for chips must point to the referral icon just as long as the icon
        // itself carries a mark.
        EXPECT_EQ(FreeGifts::findIcon(ECurrency::COIN), icon);
    }
}

TEST_F(ReferralPopups, PayForACodeOnce) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // The player has played since they entered the code.
    wallet.setUserBalance(ECurrency::XP, 5000, ECurrencySource::INIT_USER_BALANCE);
    wallet.setUserBalance(ECurrency::COIN, 1000, ECurrencySource::INIT_USER_BALANCE);
    ReferralDataManager& manager = ReferralDataManager::getInstance();
    // Puts the server's answer in place directly instead of entering a code. NONE means that the
    // code was accepted, so a reward is due.
    manager.lastCodeEnterResponse = std::make_shared<ResponseOnReferralCodeEntered>();
    manager.lastCodeEnterResponse->error = EErrorOnEnteringReferralCode::NONE;
    const int64_t before = wallet.getUserBalance(ECurrency::COIN);
    // If two popups are open, only the first button pays.
    ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
    ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
    game.advance(0.5);
    ASSERT_EQ(game.popups(), 2);
    game.back();
    ASSERT_EQ(game.popups(), 2) << "the back key must not close it before the chips are collected";
    // One tap for each popup. The second tap closes its popup too, but finds the reward already
    // paid.
    for (int i = 0; i < 2; ++i) {
        game.tap("center_button");
        game.advance(1);
    }
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), before + 200000);
    // Compares the path of each played sound. A second one would mean that the other button also
    // celebrated a payment.
    EXPECT_EQ(
        std::ranges::count(engine::testing::sounds(), "sounds/positive2.mp3", &engine::testing::PlayedSound::path), 1);
    // The answer is used up once it is paid, so the same code can't open a popup again.
    ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
    EXPECT_EQ(game.popups(), 0);
}

TEST_F(ReferralPopups, CountDeclinedInvitations) {
    for (const char* button : {"no_button", "yes_button", "close_button"}) {
        FacebookInvitePopup::show();
        game.advance(0.5);
        game.tap(button);
        game.advance(0.1);
        EXPECT_EQ(game.popups(), 0);
    }
    // Two of the three buttons count: refusing and closing. Accepting must leave the number
    // unchanged.
    EXPECT_EQ(GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::N_FB_INVITE_DECLINED, 0), 2);
}

// The shop has a button that opens the popup for invitations, too.
TEST(Invitations, ShowAnErrorIfTheyCannotBeLoaded) {
    GameRig game;
    GameRig::answer("isConnectedToInternet", true);
    GameRig::setUserId(42);
    game.launchIntoLobby();
    // Lets the requests of the launch finish first. No handler is set here, so the referral info
    // can't be loaded and the popup has to say so.
    game.settle();
    Destinations::open(EDestination::REFERRAL);
    game.advance(1);
    EXPECT_EQ(game.text("center_label"), "An error occurred while fetching referral info!");
}
