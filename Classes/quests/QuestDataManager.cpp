#include "Classes/quests/QuestDataManager.h"

// Quests are missing: there are none.

QuestDataManager& QuestDataManager::getInstance() {
    static QuestDataManager instance;
    return instance;
}

void QuestDataManager::parseCDNConfigJsonFile() {}

bool QuestDataManager::qualifiesForMainMenuTileShow() const {
    return false;
}

bool QuestDataManager::isQuestConfigsAvailable() const {
    return false;
}

std::shared_ptr<Quest> QuestDataManager::getQuestByID(int32_t) const {
    return nullptr;
}
