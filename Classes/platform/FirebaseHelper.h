#pragma once

#include <cstdint>
#include <string>

enum class EGameId : int32_t;

// Tells the analytics service what happens in the game.
class FirebaseHelper {
public:
    static FirebaseHelper& getInstance();

    void initializeFirebase();
    void setLastGamePlayed(EGameId game);
    void logEventsOnSceneChange();
    void logMiniGamePlayed(EGameId game, const std::string& label, int64_t delta1, int64_t delta2);
};
