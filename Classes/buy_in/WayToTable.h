#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <string>

class BuyInSettingsPopup;
struct InsufficientBalanceError;

// The way to a table, from whatever screen it begins: are there enough chips, how many of them go along, and the seat.
// Main thread only.
class WayToTable {
public:
    using BuyInFn = std::function<void(BuyInSettingsPopup*)>;

    // He has too few chips for any table.
    static bool isBroke();
    // Who is broke is told so, and where there are chips.
    static bool checkBalance();
    static void showLowMoneyPopup(const InsufficientBalanceError& error);

    // For the table that the scene manager has in mind. An empty path takes the usual layout; the callback comes before
    // the player sits down and may be empty.
    static engine::RefPtr<BuyInSettingsPopup> askForBuyIn(const std::string& csbPath, BuyInFn onOk);
    // What a buy-in popup leads to: the table, or nothing at all.
    static void finishBuyIn(bool ok, int64_t chips);

    // Leaves the table at which the player sits, takes chips and gems to the next one and opens it. What tells the
    // scene manager of the next table belongs into the callback, since the last one is still asked for its own; without
    // a callback the scene manager knows already.
    static void sitDown(int64_t chips, int64_t gems, const std::function<void()>& chooseTable = nullptr);
    // Before he leaves a table for another one: what he loses there may keep him. The tables stand above this folder,
    // so the shell says who asks, and until then nobody does.
    static inline void (*askBeforeLoss)(const std::function<void()>& leave) = [](const std::function<void()>& leave) {
        leave();
    };
};
