#pragma once

#include "app_core/settings/GameUserPreferences.h"

#include <cstdint>
#include <string>

// Creates the preferences, and has functions for preferences that depend on the edition or belong to a single screen.
class GameSpecificUserPrefences {
public:
    static GameUserPreferences& getInstance();
    static GameUserPreferences& Inst() { return getInstance(); }

    // Returns the player's number of wins in the main game of this edition, plus 1: before the first win, it's 1.
    static int getNumberOfMainGameWins();

    static int getNumOfPokerHistoryPointerSeen();
    static void incrementPokerHistoryPointerSeen();
    static int getEditProfileFUEStage();
    static void setEditProfileFUEStage(int stage);
    static void incrementEditProfileFUEStage();

    static std::string getKeyForSitNGoTrophyWon(int number);
    static std::string getKeyForChaadarTrophyWon(int number);

    static int64_t getLastQuestPopupClickTime();
    static void setLastQuestPopupClickTime(int64_t time);
    static int getNumQuestPopupOpen();
    static void incrementNumQuestPopupOpen();

    static std::string getBattlePassSeasonBasedLoadingLayerImagePath();
    static void setBattlePassSeasonBasedLoadingLayerImagePath(const std::string& path);
};
