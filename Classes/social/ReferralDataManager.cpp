#include "Classes/social/ReferralDataManager.h"

#include "app_core/RestAPIDataState.h"

// Referrals are missing: nothing is fetched, and so nothing has to be waited for.

ReferralDataManager& ReferralDataManager::getInstance() {
    static ReferralDataManager instance;
    return instance;
}

std::shared_ptr<ReferralFeatureConfig> ReferralDataManager::getConfig() const {
    return nullptr;
}

RestAPIDataState ReferralDataManager::getDSReferralInfo() const {
    RestAPIDataState state(RestAPIDataState::REFERRAL_INFO);
    state.lastFetchTimeMs = 1;
    return state;
}

void ReferralDataManager::checkAndFetchReferralInfoFromServer() {}

void ReferralDataManager::checkAndSendReferralCodeToServer() {}

void ReferralDataManager::checkAndFetchReferralRewards() {}
