#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

#include <utility>
#include <vector>

namespace desktop {

// Sets the player's balances to those given on the command line, once the game has loaded. This doesn't open level-up
// popups.
class StartingWallet {
public:
    using Balances = std::vector<std::pair<ECurrency, int64_t>>;

    explicit StartingWallet(Balances balances);

private:
    Balances balances;
    ScopedConnection connection;
};

} // namespace desktop
