#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class CrossPromoConfig;
class GenericPrizeValidator;

// Which of our other games may be offered to the player, and for what reward. Reads the campaign anew when the content
// network has another one. Main thread only.
class CrossPromoManagerV2 {
public:
    static CrossPromoManagerV2& getInstance();

    void parseCDNConfigJsonFile();
    // A campaign that is on for this player.
    bool sanityCheck() const;
    // Null until one was read; also one that is not on.
    std::shared_ptr<CrossPromoConfig> getConfig() const { return config; }

    // These are empty or false without a campaign that is on.
    std::string getCrossPromoAppBundleId() const;
    std::string getCrossPromoStoreLink() const;
    std::vector<std::string> getTargetLocaleForPromo() const;
    // By the country in which he pays.
    GenericPrize::Prizes getCrossPromoRewardsForUser() const;
    bool isAppInstalled() const;
    bool isValidUserLocale() const;
    bool isAllCurrencyConditionSatisfiedForCrossPromoPopup() const;
    bool isCrossPromoRewardsAlreadyCollected() const;
    bool isEliglibleForCrossPromoPopup() const;
    bool isEligibleForRewards() const;

    // Keeps the reward of that package from coming twice.
    void setCrossPromoRewardIsCollected(const std::string& packageId) const;
    void checkAndResetNumTimesCrossPromoPopupSeen() const;

    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    CrossPromoManagerV2();
    // For a player from before the campaign who came back with cleared data: he may have had its reward.
    bool mayHaveHadRewardBefore() const;

    std::shared_ptr<CrossPromoConfig> config;
    ScopedConnection refreshes;
};
