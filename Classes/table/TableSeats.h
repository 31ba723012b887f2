#pragma once

#include "Classes/table/TableView.h"

#include <vector>

class ClientInfo;
class ProfilePicSprite;
class ZvLayer;
namespace engine {
class Widget;
}

// The players at a table: their pictures, names and badges, and the ring that shows how much time is left for a turn.
class TableSeats {
public:
    using StatePtr = TableView::StatePtr;
    using HandPtr = TableView::HandPtr;

    TableSeats(ZvLayer& tableLayer, TableView& tableView);

    const std::vector<ProfilePicSprite*>& getProfilePics() const { return profilePics; }
    // Returns null if the owner of that hand has no seat.
    ProfilePicSprite* getProfilePicWithHandId(int64_t handId) const;
    ProfilePicSprite* getOwnProfilePic() const;

    // Shows who owns a hand, and returns their seat. It's added if it doesn't exist yet.
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand);
    void removePlayersWhoLeft();
    // Starts the timer ring of a seat, counting from the moment when the device first received the turn. Returns false
    // if it's already running.
    bool startTurnTimer(ProfilePicSprite& seat, int64_t milliseconds) const;
    // Replaces the badge of the player's fame level in an animation, after the result of the hand.
    void showFamePointLevelUpAnimation(int oldLevel, int newLevel);

private:
    ProfilePicSprite* addSeat(const HandPtr& hand, const std::shared_ptr<ClientInfo>& client);
    void updatePicture(ProfilePicSprite& seat, const HandPtr& hand, const std::shared_ptr<ClientInfo>& client);
    void updateFameBadge(ProfilePicSprite& seat, const ClientInfo& client);
    void updateMyFamePointsLevel();
    void giftButtonClicked(engine::Widget* sender);

    ZvLayer& layer;
    TableView& view;
    std::vector<ProfilePicSprite*> profilePics;
    // True while the level-up animation waits or runs, which replaces the player's badge.
    bool fameLevelUpRunning = false;
    // The level of the badge that the animation replaces.
    int fameLevelOnBadge = 0;
};
