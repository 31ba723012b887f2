#pragma once

// If the player has cleared the app's data, estimates from their XP how many quests they had played, so that they don't
// start with the first ones again. Main thread only.
class UserQuestInitializationHandler {
public:
    static UserQuestInitializationHandler& getInstance();

    // Stores the estimated numbers of quests. Does nothing if the player hasn't cleared the app's data, if the server's
    // time is unknown, or if the estimate was already stored.
    void initializeNumberOfQuestsPlayed();

private:
    bool isQuestPlayedCountInitialized = false;
};
