#pragma once

#include "Classes/cards/VadBetActionClass.h"

// Speaks the players' actions in Teen Patti. The game never uses it.
class InGameSoundManager {
public:
    static InGameSoundManager& getInstance();
    void changeVoiceCharacter() { voiceCharacter = 0; }
    void playVoiceSoundOnBetAction(VadBetActionClass::ActionType action);

private:
    int32_t voiceCharacter = -1;
};
