#include "Classes/platform/FirebaseHelper.h"

#include "engine/device/Analytics.h"

// Only the start is built: nothing is reported.

FirebaseHelper& FirebaseHelper::getInstance() {
    static FirebaseHelper instance;
    return instance;
}

void FirebaseHelper::initializeFirebase() {
    engine::analytics::start();
}

void FirebaseHelper::setLastGamePlayed(EGameId) {}

void FirebaseHelper::logEventsOnSceneChange() {}

void FirebaseHelper::logMiniGamePlayed(EGameId, const std::string&, int64_t, int64_t) {}
