#pragma once

#include "Classes/social/ShownPlayer.h"
#include "app_core/account/EUserSelectionType.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class Button;
} // namespace engine

// Controller for the upper half of a profile (frames/profile_top.csb). Add it to the panel's node. It shows who the
// player is and how they have decorated their profile, with buttons such as "add friend". Data from the server is added
// when it arrives.
class SocialUserInfoTopPanelController : public ZvBaseControllerNode, public ShownPlayer {
public:
    // `user` and `client` may be null.
    static engine::RefPtr<SocialUserInfoTopPanelController> create(EUserProfilePopupType type, int64_t userId,
                                                                   const std::shared_ptr<User>& user,
                                                                   const std::shared_ptr<ClientInfo>& client);

    void setUserFullProfileAndRefreshUI(const std::shared_ptr<UserFullProfileInfoResponse>& profile);
    void setClientInfoAndRefreshUI(const std::shared_ptr<ClientInfo>& info);
    void refreshUIAndTranslations();

    void initUIElements() override;
    std::string getControllerName() const override { return "SocialUserInfoTopPanelController"; }

private:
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

    void removeFriend();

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
