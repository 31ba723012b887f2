#pragma once

#include <memory>
#include <vector>

class GenericPrizeValidator;
class QuestEligibilityHelper;
enum class EQuestDurationType : int32_t;

// The quests on offer, by day and by week. Main thread only.
class QuestDataManager {
public:
    static QuestDataManager& getInstance();

    void parseCDNConfigJsonFile();
    bool qualifiesForMainMenuTileShow() const;
    // For each supported duration.
    bool isQuestConfigsAvailable() const;

    std::vector<EQuestDurationType> supportedQuestDurationTypes;
    QuestEligibilityHelper* questEligibilityHelper = nullptr;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;
};
