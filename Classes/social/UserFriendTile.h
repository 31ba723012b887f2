#pragma once

#include "Classes/social/UserTile.h"

class UserConnectionStatus;

// A friend in the list: who he is, whether he plays now, and the way to his table.
class UserFriendTile : public UserTile {
public:
    static engine::RefPtr<UserFriendTile> create(const engine::RefPtr<engine::Widget>& content);

    // Whether he plays what can be joined in this edition. The status may be null.
    static bool shouldShowLive(const std::shared_ptr<UserConnectionStatus>& status);
    // Asks for the buy-in and takes the player to his friend's table, also from another table. Who has too few chips is
    // offered some.
    static void joinFriend(const std::shared_ptr<UserConnectionStatus>& status);

    // Null when it is not known where he is.
    void setUserConnectionStatus(const std::shared_ptr<UserConnectionStatus>& known) { status = known; }
    // He sits at the player's own table.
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
