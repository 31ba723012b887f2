#pragma once

#include "app_core/wallet/ECurrency.h"
#include "engine/core/JsonFwd.h"

#include <memory>

// A player's balance in one currency, as sent by the server.
struct UserCurrency {
    int64_t userId = -1;
    ECurrency currencyId = ECurrency::COIN;
    int64_t balance = 0;

    int64_t getUserID() const { return userId; }
    ECurrency getCurrencyID() const { return currencyId; }
    int64_t getBalance() const { return balance; }

    // Missing members keep their defaults. Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserCurrency> createFromJsonObject(const rapidjson::Value& json);
};
