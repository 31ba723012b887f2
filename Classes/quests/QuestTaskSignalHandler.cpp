#include "Classes/quests/QuestTaskSignalHandler.h"

// Quests are missing: nothing is counted.

QuestTaskSignalHandler& QuestTaskSignalHandler::getInstance() {
    static QuestTaskSignalHandler instance;
    return instance;
}
