#pragma once

// Remembers how many quests a player had who cleared the app's data. Main thread only.
class UserQuestInitializationHandler {
public:
    static UserQuestInitializationHandler& getInstance();

    void initializeNumberOfQuestsPlayed();
};
