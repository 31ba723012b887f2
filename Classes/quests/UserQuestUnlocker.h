#pragma once

#include <cstdint>
#include <vector>

enum class EQuestDurationType : int32_t;

// Gives the player new quests in batches. The next batch is free once all quests of the last one are collected or
// skipped, up to a limit for each day and week. Main thread only.
class UserQuestUnlocker {
public:
    static UserQuestUnlocker& getInstance();

    // Removes expired quests, and adds the next free batches if the player is entitled to them. While a
    // GameUserPreferences::OneWrite delays saving, this is delayed too.
    void unlockUserQuestsIfRequired();
    bool canUnlockNextBatchOfQuestsInFree(EQuestDurationType duration) const;
    // Add a batch, even if it isn't free, and return the ids of its quests.
    std::vector<int32_t> unlockOneBatchOfQuests(EQuestDurationType duration);
    std::vector<int32_t> unlockUserQuests(EQuestDurationType duration, int32_t count);
    // Returns the ids of the next batch without adding it.
    std::vector<int32_t> getNextBatchOfQuests(EQuestDurationType duration, int32_t count) const;
    // Returns whether there are no more quests for this day or week, not even for gems.
    bool didUserUnlockAllTheQuestsAvailable(EQuestDurationType duration) const;
    // Does nothing, since the battle pass has no quests of its own yet.
    void checkAndAddBattlePassUserQuests() {}
};
