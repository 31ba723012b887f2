#include "Classes/world_tour/UserSagaMapLocationManager.h"

// The world tour is missing: the player was nowhere.

UserSagaMapLocationManager& UserSagaMapLocationManager::getInstance() {
    static UserSagaMapLocationManager instance;
    return instance;
}

void UserSagaMapLocationManager::refreshUserSagaMapLocationsFromServerIfNeeded() {}

std::shared_ptr<UserSagaMapLocationInfo> UserSagaMapLocationManager::getUserSagaMapLocationInfo(int64_t) const {
    return nullptr;
}
