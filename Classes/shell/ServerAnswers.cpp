#include "Classes/shell/ServerAnswers.h"

#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/social/ClientRankingsManager.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/ui_core/PopupManager.h"

namespace {

// Index of the last secret gift for beginners. Players who get their old coins back from the server skip these gifts.
constexpr int lastBeginnersGift = 15;

void takeSales(const rapidjson::Document& document) {
    InAppItemsManagerV2::getInstance().onItemListFromServer(document);
}

void takeRankings(const rapidjson::Document& document, bool success) {
    ClientRankingsManager::getInstance().onResponseFromServer(document, success);
}

void skipBeginnersGifts() {
    DailyBonusData::getIns().afterGivingDailyBonus();
    SecretGiftData::setLastGiftIndex(lastBeginnersGift);
}

// Offers new players the reward for entering a friend's code.
void offerReferralReward(const RestAPIDataState& state) {
    const PopupManager* popups = PopupManager::getInstance();
    if (state.dataType == RestAPIDataState::REFERRAL_CODE_ENTER && !state.didErrorOccur() &&
        (!popups || popups->getNumOfActivePopups() == 0))
        ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
}

} // namespace

void connectServerAnswers() {
    ServerRestAPI& api = ServerRestAPI::getInstance();
    api.onSaleList.connect(&takeSales);
    api.onRankings.connect(&takeRankings);
    api.onCoinsAdopted.connect(&skipBeginnersGifts);
    SignalManager::onRestServerDataChange.connect(&offerReferralReward);
}
