/*
 * Plays the referral program against a simulated backend and checks the player's chips when a
 * claim or its response is late, lost, repeated or cut off by a kill. The client's own manager
 * does the syncing and claiming, while other helpers talk to the backend directly, so that the
 * backend can know more than the client. Results arrive asynchronously, so a test has to settle
 * before it checks them. Most expectations compare the balance with its value at the start of the
 * test, in steps of the two reward amounts.
 */
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/ReferralFeatureConfig.h"
#include "app_core/account/ResponseOnReferralCodeEntered.h"
#include "app_core/account/UserReferralInfo.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/text/Utils.h"
#include "desktop/InvitedFriend.h"
#include "tests/EarlierRun.h"
#include "tests/social/SocialStory.h"

namespace {

using enum EReferralRewardType;

// The rewards of the local backend.
constexpr int64_t oneFriend = 50'000;
// A single friend is enough for the milestone with index 0, so the first friend is worth 50,000 +
// 100,000 = 150,000 chips, collected by two separate claims.
constexpr int64_t firstMilestone = 100'000;

class Referrals : public SocialStory {
protected:
    static ReferralDataManager& referrals() { return ReferralDataManager::getInstance(); }
    static int64_t chips() { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); }
    static std::string path(const char* call) { return fmt::format("/referral/users/{}/{}", me(), call); }

    // A friend registers and enters the player's code.
    std::string friendComes(const std::string& device, const std::string& code) {
        // Only the backend learns about this friend. The client's list stays as it was until it is
        // fetched again, which the cases with a late friend depend on.
        const Other guest = another(device);
        return call("GET", fmt::format("/referral/users/{}/onReferralCodeEntered?referralCode={}", guest.userId, code),
                    guest.token);
    }
    // Starts the calls one after another and waits for them once at the end, so a test can read
    // the info and the rewards right after this.
    void visitLobby() {
        GenericFeatureConfigManager::getInstance().checkAndFetchFeatureConfig(EAppFeature::REFERRAL);
        referrals().checkAndSendReferralCodeToServer();
        referrals().checkAndFetchReferralInfoFromServer();
        referrals().checkAndFetchReferralRewards();
        settle();
    }
    // Sends a claim that this run of the game doesn't know about, and returns the response.
    std::string claimElsewhere(const std::string& claim) {
        // A second login with the same device id gives a token of its own. The backend sees the
        // same player, but the client's state stays untouched. The claim may bring its own query,
        // such as "claimReferralReward?userReferralRewardId=5".
        std::string token;
        call("POST", fmt::format("/login?username={}&password={}", me(), deviceId), "", &token);
        return call("GET", path(claim.c_str()), token);
    }
    // A friend joins. The call that claims the reward never reaches the backend.
    void loseClaimForFirstFriend() {
        friendComes("a", Utils::hashUserID(me()));
        visitLobby();
        // This comes after the visit and directly before the claim, so that the claim is the call
        // that fails. The reward is then still unpaid on the backend, although the client has
        // tried to collect it.
        backend->breakNext(path("claimAllSingleReferRewards"));
        referrals().claimAllSingleReferRewardsOnServer();
        settle();
    }
    // The backend pays, but its response is lost.
    void payWithoutAnswer(const char* claim) {
        // The payment goes first, so when the client's own claim breaks, there is nothing left to
        // pay for it on the backend.
        claimElsewhere(claim);
        backend->breakNext(path(claim));
    }
};

} // namespace

TEST_F(Referrals, HandleMissingAndInvalidFields) {
    // A currency of null still counts as coins, and a "claimed" that isn't a boolean is read as
    // false.
    const auto reward = UserReferralReward::createFromJsonObject(
        json(R"({"userReferralRewardId":5,"rewardAmount":70,"rewardCurrencyId":null,"claimed":"yes","rewardType":1})"));
    EXPECT_EQ(reward->getCoins(), 70);
    EXPECT_FALSE(reward->claimed);
    EXPECT_EQ(reward->rewardType, MILESTONE);
    // Unlike null, an unknown currency name gives no coins, so the amount of 7 is not paid out as
    // chips.
    EXPECT_EQ(UserReferralReward::createFromJsonObject(json(R"({"rewardCurrencyId":"UNKNOWN","rewardAmount":7})"))
                  ->getCoins(),
              0);
    // A null amount or user id is refused with an exception instead of becoming zero.
    EXPECT_ANY_THROW(UserReferralReward::createFromJsonObject(json(R"({"rewardAmount":null})")));
    EXPECT_ANY_THROW(UserReferralInfo::createFromJsonObject(json(R"({"userId":null})")));
    // A player without a referrer is a normal case, so null becomes -1 here and doesn't throw.
    EXPECT_EQ(UserReferralInfo::createFromJsonObject(json(R"({"referredBy":null})"))->referredBy, -1);
    EXPECT_EQ(ResponseOnReferralCodeEntered::createFromJsonObject(json(R"({"error":3})"))->error,
              EErrorOnEnteringReferralCode::UNKNOWN);
}

TEST_F(Referrals, APlayerCanEnterOnlyOneCode) {
    enter();
    const std::string code = Utils::hashUserID(me());
    const Other guest = another("a-guest");
    const auto enterCode = [&](const std::string& entered) {
        const std::string answer =
            call("GET", fmt::format("/referral/users/{}/onReferralCodeEntered?referralCode={}", guest.userId, entered),
                 guest.token);
        return std::string(json(answer)["error"].GetString());
    };
    // The refused codes come first because they must not use up the guest's only entry. If they
    // did, the valid code below would get ALREADY_ENTERED_ANOTHER_CODE.
    EXPECT_EQ(enterCode("ABCD"), "WRONG_CODE");
    EXPECT_EQ(enterCode(Utils::hashUserID(guest.userId)), "WRONG_CODE");
    EXPECT_EQ(enterCode(code), "NONE");
    // The response may have been lost, so the same code is accepted again.
    EXPECT_EQ(enterCode(code), "NONE");
    EXPECT_EQ(enterCode("KWE9EYBK"), "ALREADY_ENTERED_ANOTHER_CODE");

    // The code was accepted twice but must count once: one referred friend and 50,000 unclaimed
    // chips, not 100,000.
    visitLobby();
    EXPECT_EQ(referrals().referralInfo->numUsersReferred, 1);
    EXPECT_EQ(referrals().getTotalUnclaimedCoins(SINGLE_INVITE), oneFriend);
    EXPECT_EQ(referrals().getNotclaimedRewardWithMilestoneIndex(MILESTONE, 0)->rewardAmount, firstMilestone);
    // An index without an unclaimed reward gives null, so callers have to check the result.
    EXPECT_EQ(referrals().getNotclaimedRewardWithMilestoneIndex(MILESTONE, 1), nullptr);
    EXPECT_EQ(referrals().getNotclaimedRewardWithMilestoneIndex(MILESTONE, 5), nullptr);
}

// Whatever happens to the response, the chips are paid once.
TEST_F(Referrals, EachClaimIsPaidExactlyOnce) {
    enter();
    // All cases share one player, so the expected balance grows with the number of friends. Eight
    // cases with one friend each, plus two late friends, end at 10 * 50,000 = 500,000 chips above
    // this value.
    const int64_t before = chips();
    int friends = 0;
    const char* claim = "claimAllSingleReferRewards";
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a response in time", [&] { referrals().claimAllSingleReferRewardsOnServer(); }},
        {"a late response",
         [&] {
             // While the claim is held back for 40 seconds, the reward must already be missing
             // from the unclaimed ones, or the player could claim it a second time.
             backend->hold(path(claim));
             referrals().claimAllSingleReferRewardsOnServer();
             engine::testing::advance(40);
             EXPECT_EQ(referrals().getNotclaimedRewards(SINGLE_INVITE).size(), 0U);
             backend->letGo(path(claim));
         }},
        {"paid, but the response is lost",
         [&] {
             // The balance is checked before the next lobby visit, so the client has to find out
             // by itself that the reward was paid.
             payWithoutAnswer(claim);
             referrals().claimAllSingleReferRewardsOnServer();
         }},
        {"paid, but the response and the next list are lost",
         [&] {
             payWithoutAnswer(claim);
             // Now the list that follows the failed claim is lost as well. The client can't know
             // about the payment until refresh() brings another list.
             backend->breakNext(path("getAndClaimReferralReward"));
             referrals().claimAllSingleReferRewardsOnServer();
             settle();
             EXPECT_FALSE(referrals().hasCome()) << "the session must fetch the list again";
             referrals().refresh();
         }},
        {"an invalid response, and nothing was paid",
         [&] {
             // A status of 200 with an unusable body doesn't count as a payment. The reward
             // becomes claimable again, and the second claim pays it.
             backend->answerNext(path(claim), 200, R"({"oops":1})");
             referrals().claimAllSingleReferRewardsOnServer();
             settle();
             EXPECT_EQ(referrals().getNotclaimedRewards(SINGLE_INVITE).size(), 1U) << "the player can claim it again";
             referrals().claimAllSingleReferRewardsOnServer();
         }},
        {"paid, but the next list was created before that",
         [&] {
             const char* list = "getAndClaimReferralReward";
             // The argument is evaluated first, so this is a real list in which the reward is
             // still unclaimed. The client receives it only after its claim, when it is outdated.
             backend->answerNext(path(list), 200, claimElsewhere(list));
             referrals().claimAllSingleReferRewardsOnServer();
             settle();
             EXPECT_EQ(referrals().getNotclaimedRewards(SINGLE_INVITE).size(), 0U)
                 << "another claim would pay it again";
         }},
        {"another friend has joined since the last list",
         [&] {
             // The client knows of one reward, but the backend pays for both friends. The balance
             // must follow the backend and rise by 2 * 50,000.
             friendComes("a late friend", Utils::hashUserID(me()));
             ++friends;
             referrals().claimAllSingleReferRewardsOnServer();
         }},
        {"another friend has joined since the last list, and the response is lost",
         [&] {
             friendComes("another late friend", Utils::hashUserID(me()));
             ++friends;
             payWithoutAnswer(claim);
             referrals().claimAllSingleReferRewardsOnServer();
         }},
    };
    for (const auto& [name, claimIt] : cases) {
        SCOPED_TRACE(name);
        friendComes(fmt::format("friend-{}", ++friends), Utils::hashUserID(me()));
        engine::testing::moveClocks(301);
        visitLobby();
        claimIt();
        settle();
        EXPECT_EQ(chips(), before + friends * oneFriend);
        // A second visit fetches the state again, since a double payment could also come from a
        // list that arrives after the claim.
        engine::testing::moveClocks(301);
        visitLobby();
        EXPECT_EQ(chips(), before + friends * oneFriend);
        EXPECT_EQ(referrals().getNotclaimedRewards(SINGLE_INVITE).size(), 0U);
    }
}

// A claim that never reached the backend is repeated by the next one, even if the player collects a milestone first.
TEST_F(Referrals, ALostClaimIsPaidOnceWithTheNextFriend) {
    enter();
    const int64_t before = chips();
    loseClaimForFirstFriend();
    friendComes("b", Utils::hashUserID(me()));
    engine::testing::moveClocks(301);
    visitLobby();
    // The first friend's claim is still open at this point. Collecting the milestone must neither
    // drop it nor pay it twice.
    referrals().claimReferralRewardOnServer(referrals().getNotclaimedRewardWithMilestoneIndex(MILESTONE, 0));
    settle();
    referrals().claimAllSingleReferRewardsOnServer();
    settle();
    // This is 100,000 for the milestone and 2 * 50,000 for the friends, 200,000 in total.
    EXPECT_EQ(chips(), before + firstMilestone + 2 * oneFriend);
    engine::testing::moveClocks(301);
    visitLobby();
    EXPECT_EQ(chips(), before + firstMilestone + 2 * oneFriend);
}

// The network has held a claim back until the player claims again. Meanwhile, another friend has joined.
TEST_F(Referrals, AClaimThatReachesTheBackendLateIsPaidOnce) {
    enter();
    const int64_t before = chips();
    loseClaimForFirstFriend();
    // This stands for the delayed claim, which pays for the first friend only. The client's next
    // claim pays for the second one, and the player must still get the chips of both.
    claimElsewhere("claimAllSingleReferRewards");
    friendComes("b", Utils::hashUserID(me()));
    referrals().claimAllSingleReferRewardsOnServer();
    settle();
    engine::testing::moveClocks(301);
    visitLobby();
    EXPECT_EQ(chips(), before + 2 * oneFriend);
}

// On the desktop, a simulated friend joins after the player has shared the code, at most one per day.
TEST_F(Referrals, SharingBringsOneSimulatedFriendPerDay) {
    enter();
    const std::string text = "Come! https://example.com/?qv_referral_code=" + Utils::hashUserID(me());
    const auto friendsCome = [&] {
        engine::testing::moveClocks(301);
        visitLobby();
        return referrals().referralInfo->numUsersReferred;
    };
    for (int day = 1; day <= 2; ++day) {
        SCOPED_TRACE(day);
        for (int i = 0; i < 2; ++i) {
            desktop::InvitedFriend::getInstance().onShared(text);
            engine::testing::advance(29);
            // Nothing has happened after 29 seconds, and the friend registers within the next two.
            // On day 2 this expects 1 call after the first share and 2 after the second, so the
            // second share of a day adds none.
            EXPECT_EQ(callsTo("/user/createOrUpdateV2?id1=invited").size(), static_cast<size_t>(day - 1 + i));
            engine::testing::advance(2);
            const auto entered = fmt::format("referralCode={}", Utils::hashUserID(me()));
            EXPECT_TRUE(engine::testing::stepUntil([&] {
                return std::ranges::count_if(backend->calls(), [&](const auto& each) {
                           return each.address.find(entered) != std::string::npos;
                       }) == day;
            }));
            // Wait until the simulated friend has received the response, too. Otherwise they would send the code again.
            EXPECT_TRUE(engine::testing::stepUntil([&] {
                return engine::files::readText(engine::files::writablePath() + "invited_friend.txt").find(" 0 ") !=
                       std::string::npos;
            }));
        }
        EXPECT_EQ(friendsCome(), day);
        // Without this day in between, the shares of the next round would bring nobody.
        engine::testing::moveClocks(24 * 60 * 60);
    }
}

// Each case is a separate test, since inEarlierRun() needs a process with unused singletons.
class ReferralsAfterAKill : public Referrals, public testing::WithParamInterface<bool> {};

TEST_P(ReferralsAfterAKill, PayOnce) {
    const bool killedWhilePaying = GetParam();
    inEarlierRun([&] {
        enter();
        friendComes("friend", Utils::hashUserID(me()));
        visitLobby();
        const auto reward = referrals().getNotclaimedRewardWithMilestoneIndex(MILESTONE, 0);
        ASSERT_TRUE(reward);
        if (killedWhilePaying) {
            // _exit() ends the process inside the signal, without destructors or exit handlers, so
            // nothing that follows the balance change can run or be saved.
            const ScopedConnection kill = SignalManager::currencyBalanceChangedSignal.connect(
                [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
            referrals().claimReferralRewardOnServer(reward);
            settle();
            FAIL() << "it was not paid";
        }
        // The backend has paid, but the app is killed before it receives the response.
        claimElsewhere(fmt::format("claimReferralReward?userReferralRewardId={}", reward->userReferralRewardId));
        referrals().claimReferralRewardOnServer(reward);
        // There is no settle() before this, because waiting would let the response arrive and the
        // chips be added in the normal way.
        _exit(0);
    });
    // This run has only what the killed one stored. The balance right after entering must lack the
    // milestone, the first visit has to add it, and the second must not add it again.
    enter();
    const int64_t before = chips();
    visitLobby();
    EXPECT_EQ(chips(), before + firstMilestone);
    engine::testing::moveClocks(301);
    visitLobby();
    EXPECT_EQ(chips(), before + firstMilestone);
}

// Bool() gives false and true: killed before the response, and killed while the chips are added.
INSTANTIATE_TEST_SUITE_P(Kills, ReferralsAfterAKill, testing::Bool());
