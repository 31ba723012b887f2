#include "Classes/quests/QuestHUDProgressAnimationHandler.h"

// Quests are missing: there is nothing to tell.

QuestHUDProgressAnimationHandler& QuestHUDProgressAnimationHandler::getInstance() {
    static QuestHUDProgressAnimationHandler instance;
    return instance;
}
