#pragma once

// Lets a player who cleared the app's data go on about where his experience says he was, not at the first quests.
// Main thread only.
class UserQuestInitializationHandler {
public:
    static UserQuestInitializationHandler& getInstance();

    // Once in each run.
    void initializeNumberOfQuestsPlayed();

private:
    bool isQuestPlayedCountInitialized = false;
};
