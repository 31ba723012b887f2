#pragma once

#include "app_core/account/UserReferralReward.h"
#include "app_core/http/RestAPIDataState.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

class ReferralFeatureConfig;
class ResponseOnReferralCodeEntered;
class UserReferralInfo;
enum class ECurrencySource : int32_t;

// The friends whom the player invited, and the rewards for that. Each claimed reward is paid exactly once, even if the
// backend's response is lost or the app is killed: a claim is stored before it is sent, and removed when it is paid.
// Popups only display this data. Main thread only.
class ReferralDataManager {
public:
    using Rewards = UserReferralReward::Rewards;

    static ReferralDataManager& getInstance();

    // Returns null until the backend has sent a configuration.
    std::shared_ptr<ReferralFeatureConfig> getConfig() const;
    RestAPIDataState getDSReferralInfo() const { return referralInfoState; }
    // Returns the chips for a new player who enters a friend's code.
    static int64_t getRewardAmountOnCodeEntering() { return 200000; }
    // Returns the player's own code, which friends enter, and by which they can find the player. Empty until the player
    // is registered.
    static std::string getOwnCode();
    // Returns whether the player can enter a friend's code. Only new players can, and only once.
    bool isEligibleToEnterCodeWRTXP() const;

    // Returns the rewards that the player can claim.
    Rewards getNotclaimedRewards(EReferralRewardType type) const;
    int64_t getTotalUnclaimedCoins(EReferralRewardType type) const;
    bool hasChipsToClaim() const;
    // These two return the reward for inviting a certain number of friends (a milestone), or null if there is none to
    // claim. The first takes the number of friends, the second the milestone's index in the configuration.
    std::shared_ptr<UserReferralReward> getNotclaimedRewardWithMilestoneNumber(EReferralRewardType type,
                                                                               int64_t count) const;
    std::shared_ptr<UserReferralReward> getNotclaimedRewardWithMilestoneIndex(EReferralRewardType type,
                                                                              size_t index) const;

    // Returns true once the player's record and rewards have arrived, however old they are. Returns false if a friend's
    // code must be sent again because the last attempt failed, or if only a new list of rewards can show whether a
    // claim was paid.
    bool hasCome() const;
    // Sends the code of the friend whose invitation led to the app's installation, unless a code was already accepted.
    // Fetches the player's record and rewards if they are missing or old.
    void refresh();
    void checkAndFetchReferralInfoFromServer();
    void checkAndFetchReferralRewards();
    // Sends the code of the friend whose invitation led to the app's installation, unless a code was already accepted.
    void checkAndSendReferralCodeToServer();
    void sendRequestOnReferralCodeEnter(const std::string& code);
    void claimReferralRewardOnServer(const std::shared_ptr<UserReferralReward>& reward);
    void claimAllSingleReferRewardsOnServer();

    // The backend's response to the last code that the player entered. Null until it has arrived, and after an error.
    std::shared_ptr<ResponseOnReferralCodeEntered> lastCodeEnterResponse;
    // Returns true if a code was accepted, in this run or an earlier one, and its reward hasn't been collected. The XP
    // limit doesn't apply here, only to entering a code.
    bool isCodeRewardDue() const;
    std::shared_ptr<UserReferralInfo> referralInfo;

private:
    // The stored record of a reward that is being claimed.
    struct Claim {
        int64_t rewardId;
        int64_t chips;
        ECurrencySource source;
    };
    using Claims = std::vector<Claim>;
    using Chips = std::map<ECurrencySource, int64_t>;
    using Document = rapidjson::Document;

    ReferralDataManager();
    // Returns the code of the friend whose invitation led to the app's installation. Empty if there is none, or if the
    // player can't use it.
    std::string getCodeToSend() const;
    void onRewards(const Document& document, bool success);
    void claim(const Rewards& claimed, ECurrencySource source, RestAPIDataState& state, const char* name,
               const char* call, const std::string& rewardId);
    // Handles the response to a claim. `paid` is the number of chips that this call has paid, or nothing if the
    // response was lost. It's more than the claims are worth if another friend has joined since the last list. If an
    // earlier call may have paid a part, the next list shows what the player gets. `isRepeated` is true if a reward had
    // been claimed before.
    void onClaimed(const Claims& claims, bool isRepeated, std::optional<int64_t> paid, RestAPIDataState& state);

    static Claims readNote();
    static void writeNote(const Claims& claims);
    static bool contains(const Claims& claims, int64_t rewardId);
    // Returns the chips that the backend has paid for a stored claim, according to the last list. Returns nothing if it
    // still offers the reward.
    std::optional<int64_t> getPaidChips(const Claim& claim) const;
    // Atomically pays the chips and removes the stored claims.
    static void settle(const Claims& claims, const Chips& chips);
    bool isUndecided(int64_t rewardId) const;

    // The last list of rewards, including those that were paid.
    Rewards listedRewards;
    // Whether only the next list of rewards can show which stored claims were paid. True at first, and from each claim
    // until a list arrives. Meanwhile, the player can't claim the same rewards again.
    bool doesListDecide = true;

    RestAPIDataState referralInfoState{RestAPIDataState::REFERRAL_INFO, 120'000};
    RestAPIDataState codeEnterState{RestAPIDataState::REFERRAL_CODE_ENTER, 60'000'000};
    RestAPIDataState rewardsState{RestAPIDataState::REFERRAL_REWARDS, 300'000};
    RestAPIDataState claimRewardState{RestAPIDataState::REFERRAL_CLAIM, 86'400'000};
    RestAPIDataState claimAllState{RestAPIDataState::REFERRAL_CLAIM_ALL, 86'400'000};
};
