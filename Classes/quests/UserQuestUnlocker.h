#pragma once

// Gives the player his free quests when they are due. Main thread only.
class UserQuestUnlocker {
public:
    static UserQuestUnlocker& getInstance();

    void unlockUserQuestsIfRequired();
};
