#pragma once

#include <cstdint>

enum class EQuestDurationType : int32_t;

// Finds the player's quests that belong to the battle pass. Main thread only. The game never uses it.
class BattlePassQuestHelper {
public:
    // Returns null if this edition has no battle pass.
    static BattlePassQuestHelper* getInstance();

    bool hasBattlePass() const;
    bool isABattlePassUserQuest(int32_t questId) const;
    // Does nothing, since the battle pass has no quests of its own yet.
    void checkAndAddBattlePassQuests() {}
    void checkAndAddBattlePassQuests(EQuestDurationType) {}
    bool isBattlePassFeatureAvailable() const { return false; }
};
