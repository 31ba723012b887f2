#pragma once

#include "engine/widgets/Widget.h"

#include <memory>

class UserConnectionStatus;

// A friend in the list: who he is, whether he plays now, and the way to his table.
class UserFriendTile : public engine::Widget {
public:
    // The status may be null.
    static bool shouldShowLive(const std::shared_ptr<UserConnectionStatus>& status);
    // Asks for the buy-in and takes the player to his friend's table.
    static void joinFriend(const std::shared_ptr<UserConnectionStatus>& status);
};
