#pragma once

class RestAPIDataState;

// Whom the player has invited, and what that earned him. Main thread only.
class ReferralDataManager {
public:
    static ReferralDataManager& getInstance();

    RestAPIDataState getDSReferralInfo() const;
    void checkAndFetchReferralInfoFromServer();
    void checkAndSendReferralCodeToServer();
    void checkAndFetchReferralRewards();
};
