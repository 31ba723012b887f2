#pragma once

#include "app_core/ui_core/Popup.h"

#include <memory>

class ClientInfo;
class ProfilePicSprite;
class UsersRoomStats;
class VADHandClass;

// A small panel about a player at the table: name, chips, level and results in this room. It slides in from the left.
// Nothing opens it; the game uses SocialUserInfoPopupV2.
class InGameUserInfoPopup : public Popup {
public:
    static engine::RefPtr<InGameUserInfoPopup> show(const std::shared_ptr<ClientInfo>& client,
                                                    const std::shared_ptr<VADHandClass>& hand);
    static engine::RefPtr<InGameUserInfoPopup> create(const std::shared_ptr<ClientInfo>& client,
                                                      const std::shared_ptr<VADHandClass>& hand);

    // Shows the player's results in this room, once the server has sent them.
    void onUserInfoFromServer(const std::shared_ptr<UsersRoomStats>& stats);
    void refreshUIAndTranslations();
    void slideIn();
    void slideOut();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override { slideOut(); }
    void closeOnBackButton() override { slideOut(); }

    InGameUserInfoPopup();

protected:
    ~InGameUserInfoPopup() override;

private:
    using Popup::init;
    bool init(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<VADHandClass>& hand);
    void addPicture();

    std::shared_ptr<ClientInfo> shownClient;
    engine::Node* panel = nullptr;
    ProfilePicSprite* profilePic = nullptr;
    engine::Vec2 shownPosition;
    engine::Vec2 hiddenPosition;
};
