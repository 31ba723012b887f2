/*
 * Builds the analytics fields that describe where currency came from. The key anData1 holds the
 * game for play and the product id for a purchase, so its meaning depends on the method used.
 */
#include "Classes/platform/AnalyticsDataHelper.h"

#include "app_core/EConnectionMode.h"
#include "app_core/EGameId.h"
#include "app_core/EGameVariation.h"

using Fields = AnalyticsDataHelper::CurrencySource::Fields;

Fields AnalyticsDataHelper::CurrencySource::forInGame(EGameId game, EGameVariation variation, EConnectionMode mode) {
    return {{"anData1", EGameId_toString(game)},
            {"anData2", EGameVariation_toString(variation)},
            {"anData3", EConnectionMode_toDisplayString(mode)}};
}

Fields AnalyticsDataHelper::CurrencySource::forPurchase(const std::string& productId) {
    return {{"anData1", productId}};
}
