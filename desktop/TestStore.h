#pragma once

#include "app_core/events/Signal.h"

#include <set>
#include <string>
#include <vector>

namespace desktop {

// Simulates the phone's store, without charging anything. It saves each order before it notifies the game. At every
// start it repeats the latest orders, as real stores repeat unconfirmed ones, and the game must recognise those that it
// has already granted.
class TestStore {
public:
    static TestStore& getInstance();

    // Call this when the game has started. It reports earlier orders once the lobby or a table is open.
    void open();
    // Asks whether the player wants to buy the product. Thread-safe.
    void offer(const std::string& product);
    void forgetOrders();

private:
    struct Order {
        std::string id;
        std::string product;
    };

    std::vector<Order> orders() const;
    Order addOrder(const std::string& product);
    void onAnswer(const std::string& product, const std::string& button);

    // Products that arrive at the next start, because the player chose to pay later. They can't be bought again until
    // then.
    std::set<std::string> comingLater;
    ScopedConnection sceneChanges;
};

} // namespace desktop
