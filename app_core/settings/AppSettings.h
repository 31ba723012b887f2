#pragma once

#include "app_core/text/ELanguage.h"

// The options that the player can change on the settings screens. Main thread only.
class AppSettings {
public:
    static AppSettings& getInstance();

    bool isVibrationOn() const;
    void setVibrationOn(bool on);
    bool areNotificationsOn() const { return notifications; }
    void setNotificationsOn(bool on);
    bool isGameSoundOn() const { return gameSound; }
    void setGameSoundOn(bool on);
    bool isInGameVoiceSoundOn() const { return inGameVoiceSound; }
    void setInGameVoiceSoundOn(bool on);
    bool arePresetChatsOn() const { return presetChats; }
    void setPresetChatsOn(bool on);
    bool isBGMusicOn() const { return backgroundMusic; }
    void setBGMusicOn(bool on);
    bool isSafeChatOn() const { return safeChat; }
    void setIsSafeChatOn(bool on);
    bool isAutoBuyInOn() const { return autoBuyIn; }
    void setIsAutoBuyInOn(bool on);
    // Returns whether other players may see this player's statistics. A change is also reported to the server.
    bool areStatsPublic() const { return statsPublic; }
    void setStatsPublic(bool isPublic);

    // These return whether chat messages and emojis are shown at the tables. The two settings aren't saved, and are on
    // again after a restart.
    bool isChatOn() const { return chat; }
    void setIsChatOn(bool on) { chat = on; }
    bool isEmojisOn() const { return emojis; }
    void setIsEmojisOn(bool on) { emojis = on; }

    // Returns English until the player chooses another language.
    ELanguage getPreferedLanguage() const;
    void setPreferedLanguage(ELanguage language);

private:
    AppSettings();
    // Saves the value in the field and the preferences. Returns false if it hasn't changed.
    bool change(bool& field, const char* key, bool value);

    bool vibration;
    bool notifications;
    bool gameSound;
    bool inGameVoiceSound;
    bool presetChats;
    bool backgroundMusic;
    bool chat = true;
    bool emojis = true;
    bool safeChat;
    bool statsPublic;
    bool autoBuyIn;
};
