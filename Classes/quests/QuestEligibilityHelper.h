#pragma once

#include "Classes/quests/EQuestType.h"
#include "Classes/quests/IQuestEligibilityHelper.h"

#include <cstdint>
#include <vector>

// Offers a quest to players of the right experience, wealth and app version, when it pays something and this version
// can count its task. Main thread only.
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
    // 1 for players who cleared the app's data, 0 for those who didn't, below 0 for all.
    int32_t getClearDataRequirement(const Quest& quest) const;

private:
    QuestEligibilityHelper();

    std::vector<EQuestType> supportedQuestTypes;
};
