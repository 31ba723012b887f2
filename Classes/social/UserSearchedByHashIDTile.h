#pragma once

#include "Classes/social/UserTile.h"

// A player found by the search, with a button to send a friend request.
class UserSearchedByHashIDTile : public UserTile {
public:
    static engine::RefPtr<UserSearchedByHashIDTile> create(const engine::RefPtr<engine::Widget>& content);

    void refreshUI() override;

    UserSearchedByHashIDTile();

protected:
    ~UserSearchedByHashIDTile() override;

private:
    using UserTile::init;
    bool init(const engine::RefPtr<engine::Widget>& widget);
    void sendRequest();

    engine::Button* requestButton = nullptr;
};
