/*
 * Creates the shared instance on the first call of getInstance().
 */
#include "Classes/qa/DebugDLCManager.h"

DebugDLCManager& DebugDLCManager::getInstance() {
    static DebugDLCManager instance;
    return instance;
}
