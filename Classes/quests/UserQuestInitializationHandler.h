#pragma once

// If the player has cleared the app's data, estimates from their XP how many quests they had played, so that they don't
// start with the first ones again. Main thread only.
class UserQuestInitializationHandler {
public:
    static UserQuestInitializationHandler& getInstance();

    // Does nothing once it has succeeded.
    void initializeNumberOfQuestsPlayed();

private:
    bool isQuestPlayedCountInitialized = false;
};
