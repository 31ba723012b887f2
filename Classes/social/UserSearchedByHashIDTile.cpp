/*
 * Adds a friend request button to the common player tile. init() places the picture and connects
 * the button, and refreshUI() works out from the social data whether a request is possible. A tap
 * sends the request and then refreshes the tile, so the button follows the new state.
 */
#include "Classes/social/UserSearchedByHashIDTile.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

namespace {

constexpr float pictureScale = 0.53f;

} // namespace

UserSearchedByHashIDTile::UserSearchedByHashIDTile() : UserTile(EUserProfilePopupType::SEARCHED) {}
UserSearchedByHashIDTile::~UserSearchedByHashIDTile() = default;

engine::RefPtr<UserSearchedByHashIDTile>
UserSearchedByHashIDTile::create(const engine::RefPtr<engine::Widget>& content) {
    const auto tile = engine::make<UserSearchedByHashIDTile>();
    return tile->init(content) ? tile : nullptr;
}

// The base class must go first, because it sets `content`, in which the picture's place and the
// button are searched.
bool UserSearchedByHashIDTile::init(const engine::RefPtr<engine::Widget>& widget) {
    if (!UserTile::init(widget))
        return false;
    if (const engine::Node* spot = ZvUI::findNodeWithName(content, "profile_pic_node"))
        addPicture(pictureScale, spot->position());
    requestButton = attachButton("send_request_button", [this](engine::Widget*) { sendRequest(); });
    return true;
}

void UserSearchedByHashIDTile::refreshUI() {
    if (!user)
        return;
    const ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    const bool isSent = getUserid() > 0 && friends.isFriendRequestAlreadySentToUser(getUserid());
    const bool isFriend = friends.isFriendWithUserId(getUserid());
    if (requestButton) {
        // Asking is possible only for someone who is no friend, has no pending request and isn't
        // the local player.
        const bool canAsk = !isSent && !isFriend && getUserid() != UserDetailManager::localUserId();
        requestButton->setEnabled(canAsk);
        requestButton->setBright(canAsk);
        // Friendship outranks a request sent earlier: a friend's button reads "Add Friend" but
        // stays disabled.
        ZvUI::setuiTextRecursive(requestButton, "text", isSent && !isFriend ? "Request Sent" : "Add Friend");
    }
    UserTile::refreshUI();
}

void UserSearchedByHashIDTile::sendRequest() {
    if (getUserid() <= 0)
        return;
    ClientSocialDataManager::getInstance().sendFriendRequest(getUserid());
    refreshUI();
}
