#pragma once

#include "app_core/account/UserReferralReward.h"
#include "app_core/http/RestAPIDataState.h"

#include <memory>
#include <set>
#include <string>

class ReferralFeatureConfig;
class ResponseOnReferralCodeEntered;
class UserReferralInfo;
enum class ECurrencySource : int32_t;

// Whom the player has invited, and what that earns him. It pays what he claims, exactly once, also when the backend's
// answer is lost or the app is killed: what is being claimed is noted before the call, and each way to pay takes it off
// the note. Popups only show it. Main thread only.
class ReferralDataManager {
public:
    using Rewards = UserReferralReward::Rewards;

    static ReferralDataManager& getInstance();

    // Null without one.
    std::shared_ptr<ReferralFeatureConfig> getConfig() const;
    RestAPIDataState getDSReferralInfo() const { return referralInfoState; }
    // Chips for a new player who was invited.
    static int64_t getRewardAmountOnCodeEntering() { return 200000; }
    // What others enter, and find him by. Empty until the backend knows him.
    static std::string getOwnCode();
    // Only new players, and once.
    bool isEligibleToEnterCodeWRTXP() const;

    // What waits to be claimed.
    Rewards getNotclaimedRewards(EReferralRewardType type) const;
    int64_t getTotalUnclaimedCoins(EReferralRewardType type) const;
    // By the number of friends, or by its index in the configuration. Null for none.
    std::shared_ptr<UserReferralReward> getNotclaimedRewardWithMilestoneNumber(EReferralRewardType type,
                                                                               int64_t count) const;
    std::shared_ptr<UserReferralReward> getNotclaimedRewardWithMilestoneIndex(EReferralRewardType type,
                                                                              size_t index) const;

    void checkAndFetchReferralInfoFromServer();
    void checkAndFetchReferralRewards();
    // The code with which the app was installed, until it was accepted.
    void checkAndSendReferralCodeToServer();
    void sendRequestOnReferralCodeEnter(const std::string& code);
    void claimReferralRewardOnServer(const std::shared_ptr<UserReferralReward>& reward);
    void claimAllSingleReferRewardsOnServer();

    // Null until they came.
    std::shared_ptr<ResponseOnReferralCodeEntered> lastCodeEnterResponse;
    // A code was accepted, in this run or an earlier one, and its reward still waits. The limit of XP is for entering.
    bool isCodeRewardDue() const;
    std::shared_ptr<UserReferralInfo> referralInfo;

private:
    // What is noted of a reward that is being claimed.
    struct Claim {
        int64_t rewardId;
        int64_t chips;
        ECurrencySource source;
    };
    using Claims = std::vector<Claim>;
    using Document = rapidjson::Document;

    ReferralDataManager();
    bool isPresentInClaimedRewards(const UserReferralReward& reward) const;
    void onRewards(const Document& document, bool success);
    void claim(const Rewards& rewards, ECurrencySource source, RestAPIDataState& state, const char* name,
               const char* call, const std::string& rewardId);
    void onClaimed(const Document& document, bool success, const std::set<int64_t>& rewardIds, RestAPIDataState& state);

    static Claims readNote();
    static void writeNote(const Claims& claims);
    // Pays what is noted of these rewards, and more that was not, and takes it off the note, in one write.
    static void payNoted(const std::set<int64_t>& rewardIds, int64_t more = 0);
    bool isUndecided(int64_t rewardId) const;

    Rewards claimedRewards;
    Rewards unclaimedRewards;
    // Only the next list of rewards can tell whether what is noted was paid.
    bool doesListDecide = true;

    RestAPIDataState referralInfoState{RestAPIDataState::REFERRAL_INFO, 120'000};
    RestAPIDataState codeEnterState{RestAPIDataState::REFERRAL_CODE_ENTER, 60'000'000};
    RestAPIDataState rewardsState{RestAPIDataState::REFERRAL_REWARDS, 300'000};
    RestAPIDataState claimRewardState{RestAPIDataState::REFERRAL_CLAIM, 86'400'000};
    RestAPIDataState claimAllState{RestAPIDataState::REFERRAL_CLAIM_ALL, 86'400'000};
};
