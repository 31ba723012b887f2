#pragma once

// Decides whether the player may get a quest. Main thread only.
class QuestEligibilityHelper {
public:
    static QuestEligibilityHelper& getInstance();
};
