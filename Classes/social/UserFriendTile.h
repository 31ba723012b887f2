#pragma once

#include "Classes/social/UserTile.h"

class UserConnectionStatus;

// A friend in the list, with their status and a button to join them.
class UserFriendTile : public UserTile {
public:
    static engine::RefPtr<UserFriendTile> create(const engine::RefPtr<engine::Widget>& content);

    // Returns whether the friend is playing a game that can be joined in this edition. `status` may be null.
    static bool shouldShowLive(const std::shared_ptr<UserConnectionStatus>& status);
    // Asks for the buy-in and takes the player to their friend's table, even from another table. If the player has too
    // few chips, offers to sell them some instead.
    static void joinFriend(const std::shared_ptr<UserConnectionStatus>& status);

    // Null if it's unknown where the friend is.
    void setUserConnectionStatus(const std::shared_ptr<UserConnectionStatus>& known) { status = known; }
    // True if the friend is at the player's own table.
    void setIsAlreadyPlayingWith(bool playing) { isAlreadyPlayingWith = playing; }
    void refreshUI() override;

    UserFriendTile();

protected:
    ~UserFriendTile() override;

private:
    using UserTile::init;
    bool init(const engine::RefPtr<engine::Widget>& widget);

    std::shared_ptr<UserConnectionStatus> status;
    bool isAlreadyPlayingWith = false;
    engine::Button* joinButton = nullptr;
};
