#pragma once

#include <cstdint>
#include <memory>
#include <vector>

class GenericPrizeValidator;
class Quest;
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
    // Null for an unknown one.
    std::shared_ptr<Quest> getQuestByID(int32_t questId) const;

    std::vector<EQuestDurationType> supportedQuestDurationTypes;
    QuestEligibilityHelper* questEligibilityHelper = nullptr;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;
};
