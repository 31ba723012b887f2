#pragma once

#include <memory>

class Quest;

// Decides whether the player may get a quest.
class IQuestEligibilityHelper {
public:
    virtual ~IQuestEligibilityHelper() = default;
    virtual bool doAllCriteriaMatch(const std::shared_ptr<Quest>& quest) const = 0;
};
