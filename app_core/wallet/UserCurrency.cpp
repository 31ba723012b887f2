/*
 * Converts one balance record from JSON.
 */
#include "app_core/wallet/UserCurrency.h"

#include "app_core/text/JsonMembers.h"

std::shared_ptr<UserCurrency> UserCurrency::createFromJsonObject(const rapidjson::Value& json) {
    auto record = std::make_shared<UserCurrency>();
    // The JSON holds the currency's name, so the default is turned into a name too and a missing
    // member keeps it.
    std::string currency = ECurrency_toString(record->currencyId);
    readMember(json, "userId", record->userId);
    readMember(json, "currencyId", currency);
    readMember(json, "balance", record->balance);
    record->currencyId = ECurrency_fromString(currency);
    return record;
}
