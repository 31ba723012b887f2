#pragma once

#include "engine/widgets/Widget.h"

#include <cstdint>
#include <memory>
#include <string>

class User;

// A player's row in a leaderboard, with their points and reward. A tap opens their profile.
class RankingTileV3 : public engine::Widget {
public:
    struct Place {
        int64_t userId = 0;
        // Counted from 0.
        int64_t rank = 0;
        int64_t score = 0;
        int64_t reward = 0;
        // May be null.
        std::shared_ptr<User> user;
    };

    static engine::RefPtr<RankingTileV3> create(const engine::RefPtr<engine::Widget>& row);

    void show(const Place& newPlace);
    // Turns the row into an empty space between others.
    void showNothing();

    bool isOwn() const;
    std::string getUserName() const;

private:
    void showPicture();
    void openProfile() const;

    engine::Widget* row = nullptr;
    Place place;
};
