#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "app_core/ECurrency.h"
#include "app_core/EUserSelectionType.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

#include <cstdint>
#include <memory>

class ClientInfo;
class ProfilePicSprite;
class User;
class UserFullProfileInfoResponse;
namespace engine {
class Button;
} // namespace engine

// Fills the upper half of a profile, frames/profile_top.csb: add it to the panel's node. It tells who the player is and
// what he wears, and has the buttons for what can be done with him. What the server knows about him comes later.
class SocialUserInfoTopPanelController : public ZvBaseControllerNode {
public:
    // The user and the client may be null.
    static engine::RefPtr<SocialUserInfoTopPanelController> create(EUserProfilePopupType type, int64_t userId,
                                                                   const std::shared_ptr<User>& user,
                                                                   const std::shared_ptr<ClientInfo>& client);
    // Whether the server is asked about him. At an offline table nobody but the player is known there.
    static bool needToShowSocialStats(int64_t userId, EUserProfilePopupType type);

    void setUserFullProfileAndRefreshUI(const std::shared_ptr<UserFullProfileInfoResponse>& profile);
    void setClientInfoAndRefreshUI(const std::shared_ptr<ClientInfo>& info);
    void refreshUIAndTranslations();

    std::string getUserName() const;
    int getProfilePicId() const;
    std::string getCDNProfilePicID() const;
    std::string getFacebookId() const;
    int getXPLevel() const;
    int getFamePointsLevel() const;
    bool isVIPUser() const;
    bool isMyUserId() const;

    void initUIElements() override;
    std::string getControllerName() const override { return "SocialUserInfoTopPanelController"; }

private:
    bool isSelf() const;
    bool isOfflineOpponent() const;
    int getLevelInProfile(ECurrency currency) const;
    void attachButtons();
    void listenToNews();
    void trimForEditor();

    void updateNameLabelAndAdjustEditButton();
    void updateProfilePic();
    void updateFamePanel();
    void updateBannerTagEtc();
    void updateProfileElement(EUserSelectionType type, const char* image, const char* placeholder);
    void checkSocialStatsAndRefreshUI();
    void updateUserIDInUI();
    void updateBottomRightButtons();
    void arrangeBottomButtons();
    void updateNotificationIconOnEditButton();
    void checkAndAddFUEPointer();

    void addFriend();
    void removeFriend();
    void reportAbuse();

    EUserProfilePopupType type = EUserProfilePopupType::SELF;
    int64_t userId = 0;
    std::shared_ptr<User> user;
    std::shared_ptr<ClientInfo> client;
    std::shared_ptr<UserFullProfileInfoResponse> profile;

    ProfilePicSprite* avatar = nullptr;
    engine::Button* editNameButton = nullptr;
    engine::Button* changePicButton = nullptr;
    engine::Button* addFriendButton = nullptr;
    engine::Button* removeFriendButton = nullptr;
    engine::Button* facebookButton = nullptr;
    engine::Button* reportButton = nullptr;
    engine::Node* pointer = nullptr;
    bool listens = false;
};
