#include "app_core/account/ReferralDataManager.h"

#include "app_core/account/ReferralFeatureConfig.h"
#include "app_core/account/ResponseOnReferralCodeEntered.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserReferralInfo.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

#include <fmt/format.h>

namespace {

using namespace GameUserPreferencesKeys;

// Once the player has shared an invitation, the list of rewards is fetched again after this many milliseconds.
constexpr int64_t refreshAfterSharing = 120'000;

constexpr RestGetTexts logTexts = {"::", ":: callback catch block", " request failed block"};

int64_t ownId() {
    return UserDetailManager::localUserId();
}

std::string ownPath(const char* call) {
    return fmt::format("/referral/users/{}/{}", ownId(), call);
}

// Returns the key of the preference that stores the claims being sent. Each account has its own, since another
// account's list of rewards says nothing about them.
std::string noteKey() {
    return fmt::format("REFERRAL_REWARDS_BEING_CLAIMED_{}", ownId());
}

bool hasCollectedCodeReward() {
    return GameUserPreferences::Inst().getBoolForKey(DID_COLLECT_REWARD_AFTER_CODE_ENTER, false);
}

// Stores the id of the player whose entered code was accepted.
constexpr const char* acceptedKey = "REFERRAL_CODE_ACCEPTED_FOR";

// Returns the chips for friends with a higher id than lastKnown, if the backend has paid them together with the known
// ones. Returns nothing if the call that claims them all hasn't reached the backend.
std::optional<int64_t> getPaidForLaterFriends(const UserReferralReward::Rewards& rewards, int64_t lastKnown) {
    int64_t chips = 0;
    for (const auto& reward : rewards) {
        if (reward->rewardType != EReferralRewardType::SINGLE_INVITE)
            continue;
        const bool isLater = reward->userReferralRewardId > lastKnown;
        if (!isLater && !reward->claimed)
            return std::nullopt;
        if (isLater && reward->claimed)
            chips += reward->getCoins();
    }
    return chips;
}

URLParams with(const char* name, const std::string& value) {
    URLParams params;
    params.addParam(name, value);
    return params;
}

} // namespace

ReferralDataManager& ReferralDataManager::getInstance() {
    static ReferralDataManager instance;
    return instance;
}

ReferralDataManager::ReferralDataManager() {
    GenericFeatureConfigManager::getInstance().registerFeatureConfigParserCallback(
        EAppFeature::REFERRAL, ReferralFeatureConfig::createFromJsonObject);
}

std::shared_ptr<ReferralFeatureConfig> ReferralDataManager::getConfig() const {
    return std::dynamic_pointer_cast<ReferralFeatureConfig>(
        GenericFeatureConfigManager::getInstance().getFeatureConfig(EAppFeature::REFERRAL));
}

std::string ReferralDataManager::getOwnCode() {
    return ownId() >= 1 ? Utils::hashUserID(ownId()) : "";
}

bool ReferralDataManager::isEligibleToEnterCodeWRTXP() const {
    const auto config = getConfig();
    return config && ownId() >= 1 && !GameUserPreferences::Inst().didClearData() &&
           UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) <= config->getMaxXPForCodeEnter() &&
           !hasCollectedCodeReward();
}

// Unclaimed rewards

ReferralDataManager::Rewards ReferralDataManager::getNotclaimedRewards(EReferralRewardType type) const {
    Rewards found;
    std::ranges::copy_if(listedRewards, std::back_inserter(found), [&](const auto& reward) {
        return reward->rewardType == type && !reward->claimed && !isUndecided(reward->userReferralRewardId);
    });
    return found;
}

int64_t ReferralDataManager::getTotalUnclaimedCoins(EReferralRewardType type) const {
    int64_t total = 0;
    for (const auto& reward : getNotclaimedRewards(type))
        total += reward->getCoins();
    return total;
}

bool ReferralDataManager::hasChipsToClaim() const {
    using enum EReferralRewardType;
    return getTotalUnclaimedCoins(SINGLE_INVITE) > 0 || getTotalUnclaimedCoins(MILESTONE) > 0;
}

std::shared_ptr<UserReferralReward>
ReferralDataManager::getNotclaimedRewardWithMilestoneNumber(EReferralRewardType type, int64_t count) const {
    const Rewards rewards = getNotclaimedRewards(type);
    const auto found = std::ranges::find(rewards, count, [](const auto& reward) { return reward->numUsersReferred; });
    return found == rewards.end() ? nullptr : *found;
}

std::shared_ptr<UserReferralReward> ReferralDataManager::getNotclaimedRewardWithMilestoneIndex(EReferralRewardType type,
                                                                                               size_t index) const {
    const auto config = getConfig();
    return config && index < config->getMileStoneNumbers().size()
               ? getNotclaimedRewardWithMilestoneNumber(type, config->getMileStoneNumbers()[index])
               : nullptr;
}

bool ReferralDataManager::hasCome() const {
    const bool isCodeLost = codeEnterState.didErrorOccur() && !getCodeToSend().empty();
    const bool isClaimUndecided = doesListDecide && !readNote().empty();
    return referralInfo && rewardsState.hasCome() && !isCodeLost && !isClaimUndecided;
}

void ReferralDataManager::refresh() {
    checkAndSendReferralCodeToServer();
    checkAndFetchReferralInfoFromServer();
    checkAndFetchReferralRewards();
}

// The player's own record

void ReferralDataManager::checkAndFetchReferralInfoFromServer() {
    if (ownId() < 1 || !referralInfoState.refreshNeeded())
        return;
    referralInfoState.onDataFetchStart();
    restGet(
        "requestReferralInfoFromServer", ownPath("createOrGetReferralInfo"), {},
        [this](const Document& document, bool success) {
            if (success) {
                const auto info = UserReferralInfo::createFromJsonObject(document);
                const auto earlier = std::exchange(referralInfo, info);
                // Fetch the rewards again if another friend has joined, since that brings a new one.
                if (!earlier || earlier->numUsersReferred != info->numUsersReferred) {
                    rewardsState.markInvalid();
                    checkAndFetchReferralRewards();
                }
                referralInfoState.successFullyFetched();
            } else {
                referralInfoState.errorOccurred();
            }
            SignalManager::onReferralSelfInfoDataChange();
        },
        logTexts);
}

// Entering a friend's code

bool ReferralDataManager::isCodeRewardDue() const {
    const bool isAccepted =
        (lastCodeEnterResponse && lastCodeEnterResponse->error == EErrorOnEnteringReferralCode::NONE) ||
        (ownId() >= 1 && GameUserPreferences::Inst().getInt64ForKey(acceptedKey, -1) == ownId());
    return isAccepted && !hasCollectedCodeReward();
}

std::string ReferralDataManager::getCodeToSend() const {
    if (hasCollectedCodeReward() || GameUserPreferences::Inst().didClearData() || isCodeRewardDue())
        return "";
    UserDetailManager& details = *UserDetailManager::inst();
    details.checkAndSetReferralCodeFromPlaystore();
    const std::string code = details.getReferralCodeFromPlaystore();
    engine::log("CPP COde : referral CodeFromPlayStore %s", code.c_str());
    return code;
}

void ReferralDataManager::checkAndSendReferralCodeToServer() {
    if (const std::string code = getCodeToSend(); !code.empty())
        sendRequestOnReferralCodeEnter(code);
}

void ReferralDataManager::sendRequestOnReferralCodeEnter(const std::string& code) {
    if (ownId() < 1)
        return;
    codeEnterState.onDataFetchStart();
    restGet(
        "sendRequestOnReferralCodeEnter", ownPath("onReferralCodeEntered"), with("referralCode", code),
        [this](const Document& document, bool success) {
            lastCodeEnterResponse = nullptr;
            if (success) {
                lastCodeEnterResponse = ResponseOnReferralCodeEntered::createFromJsonObject(document);
                codeEnterState.successFullyFetched();
                if (lastCodeEnterResponse->error == EErrorOnEnteringReferralCode::NONE) {
                    GameUserPreferences::Inst().setInt64ForKey(acceptedKey, ownId());
                    referralInfoState.markInvalid();
                    checkAndFetchReferralInfoFromServer();
                }
            } else {
                codeEnterState.errorOccurred();
            }
            SignalManager::onReferralCodeEnterDataChange();
        },
        logTexts);
}

// Fetching the rewards

void ReferralDataManager::checkAndFetchReferralRewards() {
    if (GameUserPreferences::Inst().getIntegerForKey(REFERRAL_NUM_CLICKS_ON_SHARE, 0) > 0)
        rewardsState.refreshIntervalMs = refreshAfterSharing;
    if (ownId() < 1 || !rewardsState.refreshNeeded())
        return;
    rewardsState.onDataFetchStart();
    restGet(
        "fetchReferralRewards", ownPath("getAndClaimReferralReward"), {},
        [this](const Document& document, bool success) { onRewards(document, success); }, logTexts);
}

void ReferralDataManager::onRewards(const Document& document, bool success) {
    if (!success) {
        rewardsState.errorOccurred();
        rewardsState.markInvalid();
        return;
    }
    const Rewards earlier = std::exchange(listedRewards, UserReferralReward::createVectorFromJsonObject(document));
    // This list may be older than the response to a claim. Don't offer a reward again that was paid, or it would be
    // paid twice.
    for (const auto& reward : listedRewards)
        reward->claimed |= std::ranges::any_of(earlier, [&](const auto& last) {
            return last->claimed && last->userReferralRewardId == reward->userReferralRewardId;
        });

    // Claims are stored until they are paid. If the backend no longer offers a claimed reward, it has paid it, so pay
    // it here too. If it still offers the reward, keep the claim, since the call may yet reach it. While the response
    // to a claim is pending, wait for it, since it's more reliable than this list.
    if (document.IsArray() && !claimRewardState.isFetching && !claimAllState.isFetching) {
        Claims settled;
        Chips chips;
        for (const Claim& noted : readNote())
            if (const std::optional<int64_t> paid = getPaidChips(noted)) {
                settled.push_back(noted);
                chips[noted.source] += *paid;
            }
        settle(settled, chips);
        doesListDecide = false;
    }
    rewardsState.successFullyFetched();
}

std::optional<int64_t> ReferralDataManager::getPaidChips(const Claim& claim) const {
    if (claim.rewardId < 0)
        return getPaidForLaterFriends(listedRewards, -claim.rewardId);
    const bool isOffered = std::ranges::any_of(listedRewards, [&](const auto& reward) {
        return reward->userReferralRewardId == claim.rewardId && !reward->claimed;
    });
    return isOffered ? std::nullopt : std::optional(claim.chips);
}

// Claiming rewards

void ReferralDataManager::claimReferralRewardOnServer(const std::shared_ptr<UserReferralReward>& reward) {
    if (reward)
        claim({reward}, ECurrencySource::REFERRAL_MILESTONE_REWARD, claimRewardState, "claimReferralRewardOnServer",
              "claimReferralReward", std::to_string(reward->userReferralRewardId));
}

// The call also claims rewards whose earlier claim is undecided, and those for friends who have joined since the last
// list. If its response is lost, the next list shows whether they were paid. Later friends are stored as one claim,
// with the highest known id, negated.
void ReferralDataManager::claimAllSingleReferRewardsOnServer() {
    if (claimAllState.isFetching || listedRewards.empty())
        return;
    Rewards claimed;
    const auto later = std::make_shared<UserReferralReward>();
    for (const auto& reward : listedRewards) {
        later->userReferralRewardId = std::min(later->userReferralRewardId, -reward->userReferralRewardId);
        if (reward->rewardType == EReferralRewardType::SINGLE_INVITE && !reward->claimed)
            claimed.push_back(reward);
    }
    claimed.push_back(later);
    claim(claimed, ECurrencySource::REFERRAL_REWARD, claimAllState, "claimAllSingleReferRewardsOnServer",
          "claimAllSingleReferRewards", "");
}

void ReferralDataManager::claim(const Rewards& claimed, ECurrencySource source, RestAPIDataState& state,
                                const char* name, const char* call, const std::string& rewardId) {
    if (ownId() < 1)
        return;
    Claims claims;
    for (const auto& reward : claimed)
        claims.push_back({reward->userReferralRewardId, reward->getCoins(), source});
    Claims note = readNote();
    // There is only one claim for later friends.
    const bool isRepeated =
        std::erase_if(note, [&](const Claim& noted) {
            return contains(claims, noted.rewardId) || (noted.rewardId < 0 && claims.back().rewardId < 0);
        }) > 0;
    note.insert(note.end(), claims.begin(), claims.end());
    writeNote(note);
    doesListDecide = true;

    state.onDataFetchStart();
    restGet(
        name, ownPath(call), rewardId.empty() ? URLParams() : with("userReferralRewardId", rewardId),
        [this, claims, isRepeated, &state](const Document& document, bool success) {
            std::optional<int64_t> paid;
            if (success && document.IsArray())
                paid = GenericPrize::getCurrencyPrizeFromVector(GenericPrize::createVectorFromJsonObject(document),
                                                                static_cast<int32_t>(ECurrency::COIN));
            onClaimed(claims, isRepeated, paid, state);
        },
        logTexts);
}

void ReferralDataManager::onClaimed(const Claims& claims, bool isRepeated, std::optional<int64_t> paid,
                                    RestAPIDataState& state) {
    int64_t expected = 0;
    for (const Claim& claim : claims)
        expected += claim.chips;
    if (paid && *paid >= expected && !isRepeated) {
        settle(claims, {{claims.front().source, *paid}});
        for (const auto& reward : listedRewards)
            reward->claimed |= contains(claims, reward->userReferralRewardId);
    }
    if (paid)
        state.successFullyFetched();
    else
        state.errorOccurred();
    rewardsState.markInvalid();
    checkAndFetchReferralRewards();
}

bool ReferralDataManager::contains(const Claims& claims, int64_t rewardId) {
    return std::ranges::find(claims, rewardId, &Claim::rewardId) != claims.end();
}

bool ReferralDataManager::isUndecided(int64_t rewardId) const {
    return doesListDecide && contains(readNote(), rewardId);
}

ReferralDataManager::Claims ReferralDataManager::readNote() {
    Claims claims;
    rapidjson::Document text;
    text.Parse(GameUserPreferences::Inst().getStringForKey(noteKey(), "[]"));
    if (text.HasParseError() || !text.IsArray())
        return claims;
    for (const rapidjson::Value& noted : text.GetArray())
        claims.push_back({noted[0].GetInt64(), noted[1].GetInt64(), ECurrencySource{noted[2].GetInt()}});
    return claims;
}

void ReferralDataManager::writeNote(const Claims& claims) {
    std::vector<std::string> texts;
    texts.reserve(claims.size());
    for (const auto& [rewardId, chips, source] : claims)
        texts.push_back(fmt::format("[{},{},{}]", rewardId, chips, static_cast<int>(source)));
    GameUserPreferences::Inst().setStringForKey(noteKey(), "[" + Utils::join(texts, ",") + "]");
}

void ReferralDataManager::settle(const Claims& claims, const Chips& chips) {
    if (claims.empty())
        return;
    Claims note = readNote();
    std::erase_if(note, [&](const Claim& noted) { return contains(claims, noted.rewardId); });
    const GameUserPreferences::OneWrite whole;
    writeNote(note);
    for (const auto& [source, amount] : chips)
        if (amount > 0)
            UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, amount, source, {});
}
