#pragma once

#include "Classes/quests/EQuestType.h"
#include "Classes/quests/IQuestEligibilityHelper.h"

#include <cstdint>
#include <vector>

// Checks a quest's limits for XP, chips and app version. Rejects quests without a reward, and types that this version
// doesn't support. Main thread only.
class QuestEligibilityHelper : public IQuestEligibilityHelper {
public:
    static QuestEligibilityHelper& getInstance();
    void intialize();

    bool doAllCriteriaMatch(const std::shared_ptr<Quest>& quest) const override;

    int64_t getMinXPForQuest(const Quest& quest) const;
    int64_t getMaxXPForQuest(const Quest& quest) const;
    int64_t getMinCoinsForQuest(const Quest& quest) const;
    int64_t getMaxCoinsForQuest(const Quest& quest) const;
    int32_t getMinAppVersionForQuest(const Quest& quest) const;
    int32_t getMaxAppVersionForQuest(const Quest& quest) const;
    // Returns who may get the quest: 1 for players who have cleared the app's data, 0 for those who haven't, and a
    // negative number for all.
    int32_t getClearDataRequirement(const Quest& quest) const;

private:
    QuestEligibilityHelper();

    std::vector<EQuestType> supportedQuestTypes;
};
