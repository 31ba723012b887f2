#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>

// A bonus for a feast: the configuration names its days, and each player gets it once, also when he installs the game
// anew. Nothing is due before the server has sent the configuration and answered this run's registration. Main thread
// only.
class FestiveBonusManager {
public:
    static FestiveBonusManager& getInstance();

    bool shouldGiveBonus() const;
    void onBonusGiven();
    bool isItFestiveTime() const;
    bool hasUserAlreadyCollectedThisFestiveTime() const;
    bool serverCallsComplete() const { return userAnswerReceived && configReceived; }

    // -1 when he never did.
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
