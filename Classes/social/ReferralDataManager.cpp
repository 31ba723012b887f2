#include "Classes/social/ReferralDataManager.h"

#include "app_core/RestAPIDataState.h"

// Referrals are missing: nothing is fetched.

ReferralDataManager& ReferralDataManager::getInstance() {
    static ReferralDataManager instance;
    return instance;
}

RestAPIDataState ReferralDataManager::getDSReferralInfo() const {
    return RestAPIDataState(RestAPIDataState::REFERRAL_INFO);
}

void ReferralDataManager::checkAndFetchReferralInfoFromServer() {}

void ReferralDataManager::checkAndSendReferralCodeToServer() {}

void ReferralDataManager::checkAndFetchReferralRewards() {}
