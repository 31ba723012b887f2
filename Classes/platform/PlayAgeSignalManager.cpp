#include "Classes/platform/PlayAgeSignalManager.h"

// Age signals are missing: nobody is asked.

PlayAgeSignalManager& PlayAgeSignalManager::getInstance() {
    static PlayAgeSignalManager instance;
    return instance;
}

void PlayAgeSignalManager::checkAndFetchUserStatus() {}
