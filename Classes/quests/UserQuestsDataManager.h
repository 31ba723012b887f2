#pragma once

// The quests that the player has, and how far he is. Main thread only.
class UserQuestsDataManager {
public:
    static UserQuestsDataManager& getInstance();

    void readFromFileIfRequired();
    void checkAndSaveDataToFile();
    // Forgets what is still to be told about quests that are over.
    void clearFutureEventsForStatusChangeForExpiredUserQuests(int eventType);
};
