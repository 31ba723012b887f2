#pragma once

#include "app_core/wallet/ECurrency.h"

#include <memory>
#include <string>
#include <vector>

// A currency and its name in the static database. The game never uses it.
struct DbCurrency {
    static std::vector<std::shared_ptr<DbCurrency>> getAllSorted(ECurrency currency);

    ECurrency currencyId = ECurrency::COIN;
    std::string name;
};
