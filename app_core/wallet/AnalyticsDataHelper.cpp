/*
 * Builds small string maps with numbered keys. What a key means depends on the method: "anData1"
 * holds the game in forInGame() but the product in forPurchase(), which sets no other key.
 */
#include "app_core/wallet/AnalyticsDataHelper.h"

#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

using Fields = AnalyticsDataHelper::CurrencySource::Fields;

Fields AnalyticsDataHelper::CurrencySource::forInGame(EGameId game, EGameVariation variation, EConnectionMode mode) {
    return {{"anData1", EGameId_toString(game)},
            {"anData2", EGameVariation_toString(variation)},
            {"anData3", EConnectionMode_toDisplayString(mode)}};
}

Fields AnalyticsDataHelper::CurrencySource::forPurchase(const std::string& productId) {
    return {{"anData1", productId}};
}
