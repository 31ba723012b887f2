#pragma once

#include "engine/widgets/Widget.h"

#include <cstdint>
#include <memory>
#include <string>

class User;

// One place in a leaderboard: who holds it, his points and what it pays. A tap opens his profile.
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
    // A row that only keeps others apart.
    void showNothing();

    bool isOwn() const;
    std::string getUserName() const;

private:
    void showPicture();
    void openProfile() const;

    engine::Widget* row = nullptr;
    Place place;
};
