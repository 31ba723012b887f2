#pragma once

// Tells the player at the table how far his quests have come. Main thread only.
class QuestHUDProgressAnimationHandler {
public:
    static QuestHUDProgressAnimationHandler& getInstance();
};
