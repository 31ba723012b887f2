#pragma once

#include "Classes/social/ShownPlayer.h"
#include "app_core/ui_core/SlideInPopup.h"

class UserConnectionStatus;
class UsersRoomStats;
class VADHandClass;

// A player's profile on a panel that slides in from the left, for example over a table. It shows who they are and how
// they are doing there, with buttons such as "join". Nothing opens it; the game uses SocialUserInfoPopupV2.
class SocialUserInfoPopup : public SlideInPopup, public ShownPlayer {
public:
    // Unknown arguments are null. `status` says where the player is playing, `hand` how many chips they have at the
    // table.
    static engine::RefPtr<SocialUserInfoPopup> show(EUserProfilePopupType type, const std::shared_ptr<User>& user,
                                                    const std::shared_ptr<UserConnectionStatus>& status);
    static engine::RefPtr<SocialUserInfoPopup> show(EUserProfilePopupType type,
                                                    const std::shared_ptr<ClientInfo>& client,
                                                    const std::shared_ptr<UserConnectionStatus>& status,
                                                    const std::shared_ptr<VADHandClass>& hand);

    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    void setClientInfo(const std::shared_ptr<ClientInfo>& info) { client = info; }
    // Shows what the player has won at this table.
    void onUserInfoFromServer(const std::shared_ptr<UsersRoomStats>& stats);
    // Hides the statistics for this table. Used at tables that don't have any.
    void hideAllBottomStats();

private:
    static engine::RefPtr<SocialUserInfoPopup> open(const engine::RefPtr<SocialUserInfoPopup>& popup);
    void listenToNews();
    std::set<std::string> buttonsToShow() const;
    void refreshButtons();
    void refreshTexts();
    void checkSocialStatsAndRefreshUI();
    bool isLive() const;
    std::string getMoney() const;

    std::shared_ptr<UserConnectionStatus> status;
    std::shared_ptr<VADHandClass> hand;
    ProfilePicSprite* avatar = nullptr;
    bool showsBottomStats = true;
};
