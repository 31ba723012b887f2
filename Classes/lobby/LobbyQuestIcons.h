#pragma once

#include "Classes/lobby/LobbyButtons.h"

// The icons of the quests, in the bottom bar, and of the battle pass, in the top bar.
class LobbyQuestIcons {
public:
    // Create it once the lobby has both bars.
    LobbyQuestIcons(engine::Node* lobby, LobbyButtons& buttons);

    // Shows the icons if the player has unlocked quests, and whether there are new ones or rewards to collect.
    void updateQuestIcon();

private:
    LobbyIcon quest;
    LobbyIcon battlePass;
};
