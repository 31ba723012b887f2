/*
 * Plays a voice clip for a bet action if the player's settings allow it; the action picks the file
 * and voiceCharacter the folder.
 */
#include "Classes/ui/unused/InGameSoundManager.h"

#include "app_core/settings/AppSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"

InGameSoundManager& InGameSoundManager::getInstance() {
    static InGameSoundManager manager;
    return manager;
}

void InGameSoundManager::playVoiceSoundOnBetAction(VadBetActionClass::ActionType action) {
    if (!AppSettings::getInstance().isInGameVoiceSoundOn())
        return;
    // An action without an entry, such as 207, stays silent.
    static const std::map<int, const char*> clips{
        {201, "voice_pack.mp3"},   {202, "voice_blind.mp3"},     {203, "voice_double.mp3"}, {204, "voice_chaal.mp3"},
        {205, "voice_double.mp3"}, {206, "voice_side_show.mp3"}, {209, "voice_show.mp3"},
    };
    const auto clip = clips.find(static_cast<int>(action));
    if (clip == clips.end())
        return;
    // With voiceCharacter 0, action 202 plays "character_0/voice_blind.mp3" in the voices folder.
    GameSoundManager::getInstance().playEffect("sounds/voices/quillvox/character_" +
                                               Utils::intToString(voiceCharacter) + "/" + clip->second);
}
