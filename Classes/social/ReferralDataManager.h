#pragma once

#include <memory>

class ReferralFeatureConfig;
class RestAPIDataState;

// Whom the player has invited, and what that earned him. Main thread only.
class ReferralDataManager {
public:
    static ReferralDataManager& getInstance();

    // Null without one.
    std::shared_ptr<ReferralFeatureConfig> getConfig() const;
    RestAPIDataState getDSReferralInfo() const;
    void checkAndFetchReferralInfoFromServer();
    void checkAndSendReferralCodeToServer();
    void checkAndFetchReferralRewards();
};
