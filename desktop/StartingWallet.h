#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

#include <utility>
#include <vector>

namespace desktop {

// Gives the player these balances once loading has ended. This doesn't open level-up popups.
class StartingWallet {
public:
    using Balances = std::vector<std::pair<ECurrency, int64_t>>;

    explicit StartingWallet(Balances balances);

private:
    Balances balances;
    ScopedConnection connection;
};

} // namespace desktop
