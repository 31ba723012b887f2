#include "Classes/quests/QuestEligibilityHelper.h"

// Quests are missing: there is nothing to decide.

QuestEligibilityHelper& QuestEligibilityHelper::getInstance() {
    static QuestEligibilityHelper instance;
    return instance;
}
