#include "Classes/social/UserFriendTile.h"

#include "Classes/ui/popups/ComingSoon.h"

// Friends are missing: none is at a table, and none can be joined.

bool UserFriendTile::shouldShowLive(const std::shared_ptr<UserConnectionStatus>&) {
    return false;
}

void UserFriendTile::joinFriend(const std::shared_ptr<UserConnectionStatus>&) {
    sayComingSoon();
}
