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

    // Opens the buy-in popup for the table that is selected in the scene manager. `csbPath` is the popup's scene file,
    // or empty for the usual one. `onOk` is called before the player sits down, and may be empty.
    static engine::RefPtr<BuyInSettingsPopup> askForBuyIn(const std::string& csbPath, BuyInFn onOk);
    // Handles the result of a buy-in popup. If `ok` is true, opens the selected table with these chips. Otherwise
    // clears the selection in the scene manager.
    static void finishBuyIn(bool ok, int64_t chips);

    // Leaves the current table, if there is one, and opens the next one with these chips and gems. `chooseTable`
    // selects the next table in the scene manager. It's called after the current table was left, which needs its own
    // selection until then. If it's empty, the next table must be selected already.
    static void sitDown(int64_t chips, int64_t gems, const std::function<void()>& chooseTable = nullptr);
    // Calls `leave` to leave the current table. If the player would lose something, asks them first, and they may
    // decide to stay. FeatureLinks.cpp sets this function, because this folder can't include the tables' code. Until
    // then, it never asks.
    static inline void (*askBeforeLoss)(const std::function<void()>& leave) = [](const std::function<void()>& leave) {
        leave();
    };
};
