#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class CrossPromoConfig;
class GenericPrizeValidator;

// The current campaign for another of our games: whether it may be offered to the player, and for what reward. It's
// read again when a new configuration has been downloaded. Main thread only.
class CrossPromoManagerV2 {
public:
    static CrossPromoManagerV2& getInstance();

    void parseCDNConfigJsonFile();
    // Returns whether a campaign is running for this player.
    bool sanityCheck() const;
    // Returns null until a campaign has been read. The campaign may not be running.
    std::shared_ptr<CrossPromoConfig> getConfig() const { return config; }

    // The following functions return an empty value or false if no campaign is running.
    std::string getCrossPromoAppBundleId() const;
    std::string getCrossPromoStoreLink() const;
    std::vector<std::string> getTargetLocaleForPromo() const;
    // Returns the campaign's rewards for the player's billing country.
    GenericPrize::Prizes getCrossPromoRewardsForUser() const;
    bool isAppInstalled() const;
    bool isValidUserLocale() const;
    bool isAllCurrencyConditionSatisfiedForCrossPromoPopup() const;
    bool isCrossPromoRewardsAlreadyCollected() const;
    bool isEliglibleForCrossPromoPopup() const;
    bool isEligibleForRewards() const;

    // Records that the player has received the reward for this app, so that it isn't paid again.
    void setCrossPromoRewardIsCollected(const std::string& packageId) const;
    void checkAndResetNumTimesCrossPromoPopupSeen() const;

    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    CrossPromoManagerV2();
    // Returns true if the player has cleared their data since the campaign started. They may already have had its
    // reward.
    bool mayHaveHadRewardBefore() const;

    std::shared_ptr<CrossPromoConfig> config;
    ScopedConnection refreshes;
};
