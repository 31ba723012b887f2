#pragma once

#include "Classes/social/ShownPlayer.h"
#include "app_core/ui_core/SlideInPopup.h"

class UserConnectionStatus;
class UsersRoomStats;
class VADHandClass;

// A player's profile as a panel that slides in from the left, for instance over a table: who he is, how he does there,
// and what can be done with him.
class SocialUserInfoPopup : public SlideInPopup, public ShownPlayer {
public:
    // Whatever is not known is null. The status tells where he plays now, the hand what he has at the table.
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
    // What he won at this table.
    void onUserInfoFromServer(const std::shared_ptr<UsersRoomStats>& stats);
    // Tables without such numbers hide what he won there.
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
