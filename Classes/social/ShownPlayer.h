#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <memory>
#include <string>

class ClientInfo;
class ProfilePicSprite;
class User;
class UserFullProfileInfoResponse;

// The player whose profile is shown, and all that is known about them: from this device, from the table, from a list,
// and later from the server. If several sources know a value, each getter decides which one to use.
struct ShownPlayer {
    // Returns whether the server knows the player. At an offline table, it only knows the player of this device.
    static bool needToShowSocialStats(int64_t userId, EUserProfilePopupType type);

    // Takes over the profile from the server, if it has arrived.
    void takeProfile();

    bool isSelf() const;
    bool isMyUserId() const;
    bool isOfflineOpponent() const;
    std::string getUserName() const;
    int getProfilePicId() const;
    std::string getCDNProfilePicID() const;
    std::string getFacebookId() const;
    int getXPLevel() const;
    int getFamePointsLevel() const;
    bool isVIPUser() const;
    void showPicture(ProfilePicSprite* avatar) const;

    // Send a friend request or a report of abuse, and return whether it was sent. If a friend request can't be sent,
    // the local player sees why.
    bool askForFriendship() const;
    bool reportAbuse() const;

    EUserProfilePopupType type = EUserProfilePopupType::SELF;
    int64_t userId = 0;
    // What is known about the player from a list, such as the friends, from the table and from the server. Each may be
    // null.
    std::shared_ptr<User> user;
    std::shared_ptr<ClientInfo> client;
    std::shared_ptr<UserFullProfileInfoResponse> profile;

private:
    // Returns -1 if the level is unknown.
    int getLevelInProfile(ECurrency currency) const;
};
