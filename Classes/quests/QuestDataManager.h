#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class GenericPrize;
class GenericPrizeValidator;
class IQuestEligibilityHelper;
class Quest;
class QuestsConfig;
enum class EQuestDurationType : int32_t;

// The quests on offer, by day and by week, as the content network last told them. What the player has of them is kept
// by UserQuestsDataManager. Main thread only.
class QuestDataManager {
public:
    // The next quests of a sequence, and how many places were passed over because the player may not have them.
    struct Batch {
        std::vector<int32_t> questIDs;
        int32_t numSkippedQuests = 0;
    };
    using Prices = std::vector<std::shared_ptr<GenericPrize>>;

    static QuestDataManager& getInstance();
    void initSignalsAndCallbacks();

    // Reads the files of all supported durations. A damaged one leaves its duration as it was. Whether all were read is
    // told by SignalManager::onParsingCDNConfigJsonFile in the next frame.
    void parseCDNConfigJsonFile();
    // For each supported duration.
    bool isQuestConfigsAvailable() const;
    // Null when there is none, as for an unknown quest.
    std::shared_ptr<QuestsConfig> getQuestConfig(EQuestDurationType duration) const;
    std::shared_ptr<Quest> getQuestByID(int32_t questId) const;

    // Without a configuration these give its defaults, and no prices.
    int32_t getNumOfQuestsInOneBatch(EQuestDurationType duration) const;
    int32_t getNumOfSkippableQuests(EQuestDurationType duration) const;
    int32_t getNumOfBattlePassQuests(EQuestDurationType duration) const;
    Prices getSkipPricesForQuest(EQuestDurationType duration) const;
    Prices getPurchasePricesForQuest(EQuestDurationType duration) const;

    int64_t getMinXPRequiredForQuestFeatureUnlock() const { return 50; }
    // Whether the player has quests at all.
    bool qualifiesForMainMenuTileShow() const;

    // When the current day or week ends, in Unix seconds by the server's clock; -1 for other durations.
    int64_t getExpiryTimeBasedOnDurationType(EQuestDurationType duration) const;
    // Whether new quests are so near that nobody should pay for more of the old ones.
    bool isEdgeCasePurchase(EQuestDurationType duration) const;

    // What a player would get now who has used up that many places of the sequence: first the linear quests, once each,
    // then the others over and over.
    Batch getNextBatchOfQuests(EQuestDurationType duration, int64_t position, int32_t count) const;
    Batch getNextBatchOfQuestsFromLinearQuests(EQuestDurationType duration, int64_t position, int32_t count) const;
    Batch getNextBatchOfQuestsFromLoopableQuests(EQuestDurationType duration, int64_t position, int32_t count) const;

    std::vector<EQuestDurationType> supportedQuestDurationTypes;
    std::map<EQuestDurationType, std::shared_ptr<QuestsConfig>> questConfigs;
    IQuestEligibilityHelper* questEligibilityHelper = nullptr;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    QuestDataManager();

    bool parseDuration(EQuestDurationType duration);
    // Notes the quest, or that it was passed over.
    void consider(const std::shared_ptr<Quest>& quest, Batch& batch) const;

    ScopedConnection restDataChangeConnection;
};
