/*
 * Sends the player's answer to a friend request: both buttons lead to one method, which tells the
 * social data manager and may then mark the friend list as out of date.
 */
#include "Classes/social/FriendRequestTile.h"

#include "Classes/social/ClientSocialDataManager.h"

FriendRequestTile::FriendRequestTile() : UserTile(EUserProfilePopupType::FRIEND_REQUEST) {}
FriendRequestTile::~FriendRequestTile() = default;

engine::RefPtr<FriendRequestTile> FriendRequestTile::create(const engine::RefPtr<engine::Widget>& content) {
    const auto tile = engine::make<FriendRequestTile>();
    return tile->init(content) ? tile : nullptr;
}

bool FriendRequestTile::init(const engine::RefPtr<engine::Widget>& widget) {
    if (!UserTile::init(widget))
        return false;
    addPictureOfListTile();
    attachButton("accept_button", [this](engine::Widget*) { answer(true); });
    attachButton("decline_button", [this](engine::Widget*) { answer(false); });
    return true;
}

void FriendRequestTile::answer(bool accept) {
    ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    // The list removes this tile during the call, so keep it alive.
    const engine::RefPtr<FriendRequestTile> held(this);
    friends.respondToFriendRequest(getUserid(), accept);
    // Accepting adds a friend, so the stored list of friends is no longer current. Declining
    // leaves that list as it was.
    if (accept)
        friends.friendListState.markInvalid();
}
