#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <string>

class BuyInSettingsPopup;
struct InsufficientBalanceError;

// The way to a table from any screen: checks whether the player has enough chips, asks for the buy-in and opens the
// table. Main thread only.
class WayToTable {
public:
    using BuyInFn = std::function<void(BuyInSettingsPopup*)>;

    // Returns whether the player has too few chips for any table.
    static bool isBroke();
    // If the player has too few chips for any table, opens the low-money popup and returns false.
    static bool checkBalance();
    static void showLowMoneyPopup(const InsufficientBalanceError& error);

    // Asks for the buy-in at the table that is set in the scene manager. An empty path means the usual layout. The
    // callback may be empty. It runs before the player sits down.
    static engine::RefPtr<BuyInSettingsPopup> askForBuyIn(const std::string& csbPath, BuyInFn onOk);
    // Handles the result of a buy-in popup: opens the table, or clears it in the scene manager if `ok` is false.
    static void finishBuyIn(bool ok, int64_t chips);

    // Leaves the current table, if there is one, and opens the next one with these chips and gems. Set the next table
    // in the scene manager only in the callback, because the current table still needs its own settings until it's
    // left. Without a callback, the next table must already be set.
    static void sitDown(int64_t chips, int64_t gems, const std::function<void()>& chooseTable = nullptr);
    // Asks players before they leave a table at which they would lose something. They may decide to stay. The tables'
    // code is above this folder, so the shell sets this function. Until then, players leave without a question.
    static inline void (*askBeforeLoss)(const std::function<void()>& leave) = [](const std::function<void()>& leave) {
        leave();
    };
};
