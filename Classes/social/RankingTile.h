#pragma once

#include "engine/widgets/Widget.h"

#include <cstdint>
#include <memory>
#include <string>

class User;
class UserPeriodicStats;

// A player's row in the rankings of all players. A tap shows more details.
class RankingTile : public engine::Widget {
public:
    struct Place {
        int64_t userId = 0;
        // Counted from 0.
        int64_t rank = 0;
        // `user` and `stats` may be null.
        std::shared_ptr<User> user;
        std::shared_ptr<UserPeriodicStats> stats;
    };

    // `row` is a clone of the row in the scene file.
    static engine::RefPtr<RankingTile> create(const engine::RefPtr<engine::Widget>& row);
    void show(const Place& newPlace);

    bool isOwn() const;
    std::string getUserName() const;

private:
    engine::Widget* row = nullptr;
    Place place;
};
