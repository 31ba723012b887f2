#include "Classes/shell/ServerAnswers.h"

#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/social/ClientRankingsManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/http/ServerRestAPI.h"

namespace {

// Who comes back with many coins is past the gifts for beginners.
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

} // namespace

void connectServerAnswers() {
    ServerRestAPI& api = ServerRestAPI::getInstance();
    api.onSaleList.connect(&takeSales);
    api.onRankings.connect(&takeRankings);
    api.onCoinsAdopted.connect(&skipBeginnersGifts);
}
