/*
 * Creates the preferences on first use, and wraps single preference keys in named functions. All
 * of them work on the one installed GameUserPreferences object, so they share its caches and its
 * checks. The functions that read a count and those that increment it use the same default, which
 * keeps the first increment correct.
 */
#include "app_core/settings/GameSpecificUserPrefences.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/Utils.h"

using namespace GameUserPreferencesKeys;

// GameUserPreferences::getInstance() calls this while nothing is installed. The new object is
// installed only after initFromUserDefaults(), so that method must not call getInstance() itself:
// it would end up here again and recurse without end. It also reads the app's version from
// AppConfig, so the configuration has to be ready before.
GameUserPreferences& GameSpecificUserPrefences::getInstance() {
    if (!GameUserPreferences::isInstalled()) {
        auto preferences = std::make_unique<GameUserPreferences>();
        preferences->initFromUserDefaults();
        GameUserPreferences::setInstance(std::move(preferences));
    }
    return GameUserPreferences::getInstance();
}

// The default of 1 is what puts the count one ahead. Code that increments these keys must use the
// same default, so that the first win stores 2.
int GameSpecificUserPrefences::getNumberOfMainGameWins() {
    switch (AppConfig::Ins().app_id) {
    case Editions::poker:
    case Editions::poker2:
        return Inst().getIntegerForKey(NUM_TIMES_POKER_WIN, 1);
    case Editions::blackjack:
        return Inst().getIntegerForKey(NUM_TIMES_BLACKJACK_WIN, 1);
    case Editions::teenPatti:
        return Inst().getIntegerForKey(NUM_TIMES_TEENPATTI_WIN, 1);
    default:
        return 1;
    }
}

int GameSpecificUserPrefences::getNumOfPokerHistoryPointerSeen() {
    return Inst().getIntegerForKey(NUM_POKERHISTORY_POINTER_SEEN, 0);
}

// The first call stores 1.
void GameSpecificUserPrefences::incrementPokerHistoryPointerSeen() {
    Inst().incrementIntegerForKey(NUM_POKERHISTORY_POINTER_SEEN, 0);
}

int GameSpecificUserPrefences::getEditProfileFUEStage() {
    return Inst().getIntegerForKey(EDIT_PROFILE_FUE_STAGE, 0);
}

void GameSpecificUserPrefences::setEditProfileFUEStage(int stage) {
    Inst().setIntegerForKey(EDIT_PROFILE_FUE_STAGE, stage);
}

// A player without a stored stage is at 0 and moves to 1.
void GameSpecificUserPrefences::incrementEditProfileFUEStage() {
    Inst().incrementIntegerForKey(EDIT_PROFILE_FUE_STAGE, 0);
}

// Each number has a key of its own: for 3, the common prefix is followed by "_3".
std::string GameSpecificUserPrefences::getKeyForSitNGoTrophyWon(int number) {
    return std::string(SITNGO_TROPHY_WON) + "_" + Utils::int64ToString(number);
}

std::string GameSpecificUserPrefences::getKeyForChaadarTrophyWon(int number) {
    return std::string(CHAADAR_TROPHY_WON) + "_" + Utils::int64ToString(number);
}

int64_t GameSpecificUserPrefences::getLastQuestPopupClickTime() {
    return GameClock::getMoment(LAST_TIME_QUEST_POPUP_OPEN);
}

// Stores the time that the caller passes, in contrast to the moments that
// GameClock::setMomentToNow() records.
void GameSpecificUserPrefences::setLastQuestPopupClickTime(int64_t time) {
    Inst().setInt64ForKey(LAST_TIME_QUEST_POPUP_OPEN, time);
}

int GameSpecificUserPrefences::getNumQuestPopupOpen() {
    return Inst().getIntegerForKey(NUM_TIMES_QUEST_POPUP_OPEN, 0);
}

void GameSpecificUserPrefences::incrementNumQuestPopupOpen() {
    Inst().incrementIntegerForKey(NUM_TIMES_QUEST_POPUP_OPEN, 0);
}

// Returns an empty string until a path has been stored.
std::string GameSpecificUserPrefences::getBattlePassSeasonBasedLoadingLayerImagePath() {
    return Inst().getStringForKey(BATTLE_PASS_SEASON_BASED_LOADING_LAYER_IMAGE_PATH, "");
}

void GameSpecificUserPrefences::setBattlePassSeasonBasedLoadingLayerImagePath(const std::string& path) {
    Inst().setStringForKey(BATTLE_PASS_SEASON_BASED_LOADING_LAYER_IMAGE_PATH, path);
}
