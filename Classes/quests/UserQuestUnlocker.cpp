#include "Classes/quests/UserQuestUnlocker.h"

// Quests are missing: none is ever due.

UserQuestUnlocker& UserQuestUnlocker::getInstance() {
    static UserQuestUnlocker instance;
    return instance;
}

void UserQuestUnlocker::unlockUserQuestsIfRequired() {}
