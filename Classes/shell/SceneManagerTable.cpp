#include "Classes/shell/SceneManager.h"

// The table's layers are missing: no table can be built, and there is none to leave.

bool SceneManager::canBuildTable() const {
    return false;
}

void SceneManager::buildTable() {}

void SceneManager::disconnectBeforeSceneChage() {}

void SceneManager::tellTableOfForeground() {}

void SceneManager::playSceneEnterSound() {}
