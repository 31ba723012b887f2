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

// Whose profile a screen shows, and what is known about him: from his own device, from the table, from a list, and what
// the server tells later. Each answer has its own order of sources.
struct ShownPlayer {
    // Whether the server is asked about him. At an offline table nobody but the player is known there.
    static bool needToShowSocialStats(int64_t userId, EUserProfilePopupType type);

    // The server's answer, if it has come.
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

    // Both tell the player what came of it, and answer whether something was sent.
    bool askForFriendship() const;
    bool reportAbuse() const;

    EUserProfilePopupType type = EUserProfilePopupType::SELF;
    int64_t userId = 0;
    // All three may be null.
    std::shared_ptr<User> user;
    std::shared_ptr<ClientInfo> client;
    std::shared_ptr<UserFullProfileInfoResponse> profile;

private:
    // -1 when it is not known.
    int getLevelInProfile(ECurrency currency) const;
};
