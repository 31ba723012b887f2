#pragma once

#include "app_core/wallet/ECurrency.h"
#include "engine/core/JsonFwd.h"

#include <memory>

// One balance of a player, as the server tells it.
struct UserCurrency {
    int64_t userId = -1;
    ECurrency currencyId = ECurrency::COIN;
    int64_t balance = 0;

    int64_t getUserID() const { return userId; }
    ECurrency getCurrencyID() const { return currencyId; }
    int64_t getBalance() const { return balance; }

    // A member that is missing keeps its default; throws when it has the wrong type or the value is no object.
    static std::shared_ptr<UserCurrency> createFromJsonObject(const rapidjson::Value& json);
};
