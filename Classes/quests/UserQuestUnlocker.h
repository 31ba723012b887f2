#pragma once

#include <cstdint>
#include <vector>

enum class EQuestDurationType : int32_t;

// Gives the player his quests, batch by batch: the next one for nothing once he has collected or skipped all of the
// last, up to a limit for each day and week. Main thread only.
class UserQuestUnlocker {
public:
    static UserQuestUnlocker& getInstance();

    // Whatever is due.
    void unlockUserQuestsIfRequired();
    bool canUnlockNextBatchOfQuestsInFree(EQuestDurationType duration) const;
    // Both give the ids of the batch, whether it is due or not.
    std::vector<int32_t> unlockOneBatchOfQuests(EQuestDurationType duration);
    std::vector<int32_t> unlockUserQuests(EQuestDurationType duration, int32_t count);
    // What the next batch would be.
    std::vector<int32_t> getNextBatchOfQuests(EQuestDurationType duration, int32_t count) const;
    // Whether there are no more for this day or week, not even for gems.
    bool didUserUnlockAllTheQuestsAvailable(EQuestDurationType duration) const;
    // The season's pass has no quests of its own yet.
    void checkAndAddBattlePassUserQuests() {}
};
