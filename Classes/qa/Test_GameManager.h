#pragma once

#include "Classes/table/PokerGameManager.h"

// An automatic player for the online poker tables, who puts load on their server. They connect like every player, and a
// bot decides for them. In half of their turns they think for so long that they miss the turn.
class Test_GameManager : public PokerGameManager {
public:
    // Creates this many automatic players. They connect at random times within the next seconds.
    static void startTestClients(int count);
    // Lets all automatic players leave. You can start new ones after that.
    static void endTestClients();

    Test_GameManager();

    // Starts to think if it's this player's turn in the newest state.
    void periodicCheck();

private:
    void onFrame(float dt);
    void act();

    // Seconds until the next step: connect, check the newest state, or act.
    float wait = 0;
    bool hasConnected = false;
    // The state in which the player must act, or null.
    StatePtr turn;
};
