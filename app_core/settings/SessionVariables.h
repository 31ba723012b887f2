#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

class TokenBucket;

// What lasts for this run of the app only, and the watch over the internet connection. Main thread only.
class SessionVariables {
public:
    static SessionVariables& getInstance();

    void onSessionStart();
    // In seconds.
    int64_t getSessionLength() const;

    // Friend requests are counted for half an hour from the first one.
    void resetFriendRequestLimitIfNeeded();
    void incrementFriendReuestsSent();
    bool hasReachedFriendRequestLimit();

    int64_t getInt64ForKey(const std::string& key, bool defaultValue) const;

    // Once a frame. Looks at the connection every three seconds and tells the event bus when it came or went.
    void update(float dt);

    // The game-over popup of a tournament was shown since the last change of scenes, and with which rank.
    bool tournamentOverShown = false;
    int lastTournamentRank = -1;
    // What the player has tapped needs no pointer any more.
    bool pokerOnlineTapped = false;
    bool secretGiftTapped = false;
    // He was told that his device keeps nothing more.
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
