#pragma once

#include <cstdint>
#include <memory>
#include <vector>

enum class EQuestDurationType : int32_t;
struct UserQuest;

// The quests that the player has, and how far he is. Main thread only.
class UserQuestsDataManager {
public:
    static UserQuestsDataManager& getInstance();

    void readFromFileIfRequired();
    void checkAndSaveDataToFile();
    // By their quests' ids.
    std::vector<std::shared_ptr<UserQuest>> getUserQuestsOfDurationType(EQuestDurationType duration) const;
    // Forgets what is still to be told about quests that are over.
    void clearFutureEventsForStatusChangeForExpiredUserQuests(int eventType);
};
