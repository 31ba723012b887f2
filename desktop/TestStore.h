#pragma once

#include "app_core/events/Signal.h"

#include <set>
#include <string>
#include <vector>

namespace desktop {

// The phone's store, in which nothing is charged. It writes each order down before it tells the game, and repeats the
// last ones at every start, as real stores repeat what was not confirmed: the game knows what it has granted.
class TestStore {
public:
    static TestStore& getInstance();

    // The game is there. It hears of earlier orders once the lobby or a table shows.
    void open();
    // Asks the player. Any thread.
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

    // What comes at the next start. No second one is sold until then.
    std::set<std::string> comingLater;
    ScopedConnection sceneChanges;
};

} // namespace desktop
