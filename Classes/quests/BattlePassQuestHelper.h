#pragma once

#include <cstdint>

enum class EQuestDurationType : int32_t;

// Which of the player's quests belong to the season's pass. Main thread only.
class BattlePassQuestHelper {
public:
    // Null while this edition has no pass.
    static BattlePassQuestHelper* getInstance();

    bool hasBattlePass() const;
    bool isABattlePassUserQuest(int32_t questId) const;
    // The pass brings no quests of its own yet.
    void checkAndAddBattlePassQuests() {}
    void checkAndAddBattlePassQuests(EQuestDurationType) {}
    bool isBattlePassFeatureAvailable() const { return false; }
};
