#include "Classes/quests/UserQuestsDataManager.h"

// Quests are missing: the player has none.

UserQuestsDataManager& UserQuestsDataManager::getInstance() {
    static UserQuestsDataManager instance;
    return instance;
}

void UserQuestsDataManager::readFromFileIfRequired() {}

void UserQuestsDataManager::checkAndSaveDataToFile() {}

void UserQuestsDataManager::clearFutureEventsForStatusChangeForExpiredUserQuests(int) {}

std::vector<std::shared_ptr<UserQuest>> UserQuestsDataManager::getUserQuestsOfDurationType(EQuestDurationType) const {
    return {};
}
