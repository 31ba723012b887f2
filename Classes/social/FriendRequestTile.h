#pragma once

#include "Classes/social/UserTile.h"

// A friend request, with buttons to accept or decline it.
class FriendRequestTile : public UserTile {
public:
    static engine::RefPtr<FriendRequestTile> create(const engine::RefPtr<engine::Widget>& content);

    FriendRequestTile();

protected:
    ~FriendRequestTile() override;

private:
    using UserTile::init;
    bool init(const engine::RefPtr<engine::Widget>& widget);
    void answer(bool accept);
};
