#include "Classes/quests/UserQuestInitializationHandler.h"

// Quests are missing: there is nothing to count.

UserQuestInitializationHandler& UserQuestInitializationHandler::getInstance() {
    static UserQuestInitializationHandler instance;
    return instance;
}

void UserQuestInitializationHandler::initializeNumberOfQuestsPlayed() {}
