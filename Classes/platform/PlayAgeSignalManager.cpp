#include "Classes/platform/PlayAgeSignalManager.h"

// Age signals are missing: nobody is asked, and nobody refused.

PlayAgeSignalManager& PlayAgeSignalManager::getInstance() {
    static PlayAgeSignalManager instance;
    return instance;
}

void PlayAgeSignalManager::checkAndFetchUserStatus() {}

bool PlayAgeSignalManager::isPurchaseBanned() {
    return false;
}
