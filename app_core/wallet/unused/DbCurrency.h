#pragma once

#include "app_core/wallet/ECurrency.h"

#include <memory>
#include <string>
#include <vector>

// A currency and its name, from the database that is packaged with the app. The game never uses it.
struct DbCurrency {
    static std::vector<std::shared_ptr<DbCurrency>> getAllSorted(ECurrency currency);

    ECurrency currencyId = ECurrency::COIN;
    std::string name;
};
