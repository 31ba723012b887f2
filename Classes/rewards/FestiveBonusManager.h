#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>

// A bonus during a festival. Its dates are in the configuration, and each player gets it once, even if they reinstall
// the game. There is no bonus until the server has sent the configuration and responded to this run's registration.
// Main thread only.
class FestiveBonusManager {
public:
    static FestiveBonusManager& getInstance();

    bool shouldGiveBonus() const;
    void onBonusGiven();
    bool isItFestiveTime() const;
    bool hasUserAlreadyCollectedThisFestiveTime() const;
    bool serverCallsComplete() const { return userAnswerReceived && configReceived; }

    // Returns -1 if the player has never collected a festive bonus.
    int64_t getLastCollectedTime() const;
    void setLastCollectedTimeToNow();

private:
    FestiveBonusManager();
    void updateStateAfterServerResponse();

    bool existingUserOnNewDevice = false;
    bool configReceived = false;
    bool userAnswerReceived = false;
    ScopedConnection userCreated;
    ScopedConnection configUpdated;
};
