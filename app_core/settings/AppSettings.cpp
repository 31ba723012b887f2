/*
 * Keeps the player's options in memory and writes changes through to the preferences. The
 * constructor loads the saved switches once, when getInstance() first runs, and their setters go
 * through change(), which updates the field and the preference together. The language has no
 * field: it's read from the preferences and written to them directly.
 */
#include "app_core/settings/AppSettings.h"

#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/ServerUserPreferencesManager.h"

using namespace GameUserPreferencesKeys;

namespace {

bool stored(const char* key, bool defaultValue) {
    return GameUserPreferences::getInstance().getBoolForKey(key, defaultValue);
}

} // namespace

// The defaults count until a preference has been stored: everything is on except safe chat.
AppSettings::AppSettings()
    : vibration(stored(SETTINGS_VIBRATION, true)), notifications(stored(SETTINGS_ALL_NOTIFICATIONS, true)),
      gameSound(stored(SETTINGS_GAME_SOUND, true)), inGameVoiceSound(stored(SETTINGS_INGAME_VOICE_SOUND, true)),
      presetChats(stored(SETTINGS_PRESETCHATS, true)),
      backgroundMusic(stored(SETTINGS_GAME_SOUND_BACKGROUNDMUSIC, true)), safeChat(stored(IS_SAFE_CHAT_ON, false)),
      statsPublic(stored(ARE_STATS_PUBLIC, true)), autoBuyIn(stored(IS_AUTO_BUYIN_ON, true)) {}

AppSettings& AppSettings::getInstance() {
    static AppSettings instance;
    return instance;
}

// Compares with the field, not with the stored preference, so repeating the current value writes
// nothing.
bool AppSettings::change(bool& field, const char* key, bool value) {
    if (field == value)
        return false;
    field = value;
    GameUserPreferences::getInstance().setBoolForKey(key, value);
    return true;
}

// Reads the stored preference instead of the field, because the preferences may have been wiped.
bool AppSettings::isVibrationOn() const {
    return stored(SETTINGS_VIBRATION, true);
}

void AppSettings::setVibrationOn(bool on) {
    change(vibration, SETTINGS_VIBRATION, on);
}

void AppSettings::setNotificationsOn(bool on) {
    change(notifications, SETTINGS_ALL_NOTIFICATIONS, on);
}

void AppSettings::setGameSoundOn(bool on) {
    change(gameSound, SETTINGS_GAME_SOUND, on);
}

void AppSettings::setInGameVoiceSoundOn(bool on) {
    change(inGameVoiceSound, SETTINGS_INGAME_VOICE_SOUND, on);
}

void AppSettings::setPresetChatsOn(bool on) {
    change(presetChats, SETTINGS_PRESETCHATS, on);
}

void AppSettings::setBGMusicOn(bool on) {
    change(backgroundMusic, SETTINGS_GAME_SOUND_BACKGROUNDMUSIC, on);
}

void AppSettings::setIsSafeChatOn(bool on) {
    change(safeChat, IS_SAFE_CHAT_ON, on);
}

void AppSettings::setIsAutoBuyInOn(bool on) {
    change(autoBuyIn, IS_AUTO_BUYIN_ON, on);
}

void AppSettings::setStatsPublic(bool isPublic) {
    // Declared first so that it's destroyed last: the store is held until the preference is set
    // and the sync call has returned.
    const GameUserPreferences::OneWrite together;
    // The server hears only of real changes, as 1 for public and 0 for private.
    if (change(statsPublic, ARE_STATS_PUBLIC, isPublic))
        ServerUserPreferencesManager::getInstance().syncPreferenceToServer(ARE_STATS_PUBLIC, isPublic ? 1 : 0, "");
}

ELanguage AppSettings::getPreferedLanguage() const {
    // -1 marks that no language has been chosen, so no language may have that number.
    const int language = GameUserPreferences::getInstance().getIntegerForKey(KEY_PREFERED_LANGUAGE, -1);
    return language == -1 ? ELanguage::ENGLISH : static_cast<ELanguage>(language);
}

void AppSettings::setPreferedLanguage(ELanguage language) {
    GameUserPreferences::getInstance().setIntegerForKey(KEY_PREFERED_LANGUAGE, static_cast<int>(language));
}
