#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

class TokenBucket;

// Values that last until the app is closed, and monitoring of the internet connection. Main thread only.
class SessionVariables {
public:
    static SessionVariables& getInstance();

    void onSessionStart();
    // Returns the seconds since the session started.
    int64_t getSessionLength() const;

    // Friend requests are limited per half hour. Resets their number if the current half hour is over.
    void resetFriendRequestLimitIfNeeded();
    void incrementFriendReuestsSent();
    bool hasReachedFriendRequestLimit();

    int64_t getInt64ForKey(const std::string& key, bool defaultValue) const;

    // Called in every frame. Checks the internet connection every three seconds, and emits a signal if it has changed.
    void update(float dt);

    // Whether the game-over popup of a tournament was shown since the last change of scene.
    bool tournamentOverShown = false;
    // The player's rank in the last tournament whose game-over popup was shown.
    int lastTournamentRank = -1;
    // Set when the player taps the tile for online poker, or the icon of the secret gift, for the first time in this
    // session. New players then get no more hints about it.
    bool pokerOnlineTapped = false;
    bool secretGiftTapped = false;
    // Set once the player has been told that the device's storage is full.
    bool fullDeviceTold = false;

private:
    SessionVariables();

    int64_t friendRequestWindowStart = 0;
    int friendRequestsSent = 0;
    int64_t sessionStart;
    std::shared_ptr<TokenBucket> connectivityTries;
    std::shared_ptr<TokenBucket> connectivityPolls;
    bool connectivityKnown = false;
    bool connected = true;
    std::map<std::string, int64_t> sessionNumbers;
};
