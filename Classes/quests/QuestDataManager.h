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

// The daily and weekly quests on offer, from the latest downloaded configuration. UserQuestsDataManager stores the
// player's own quests. Main thread only.
class QuestDataManager {
public:
    // The next quests of a sequence, and the number of quests that were skipped because the player isn't eligible for
    // them.
    struct Batch {
        std::vector<int32_t> questIDs;
        int32_t numSkippedQuests = 0;
    };
    using Prices = std::vector<std::shared_ptr<GenericPrize>>;

    static QuestDataManager& getInstance();
    void initSignalsAndCallbacks();

    // Reads the files of all supported durations. If one is damaged, the earlier quests of its duration are kept. In
    // the next frame SignalManager::onParsingCDNConfigJsonFile reports whether all files were read.
    void parseCDNConfigJsonFile();
    // Returns whether the quests of all supported durations are loaded.
    bool isQuestConfigsAvailable() const;
    // Return null if there is none.
    std::shared_ptr<QuestsConfig> getQuestConfig(EQuestDurationType duration) const;
    std::shared_ptr<Quest> getQuestByID(int32_t questId) const;

    // If there is no configuration, these return default numbers and no prices.
    int32_t getNumOfQuestsInOneBatch(EQuestDurationType duration) const;
    int32_t getNumOfSkippableQuests(EQuestDurationType duration) const;
    int32_t getNumOfBattlePassQuests(EQuestDurationType duration) const;
    Prices getSkipPricesForQuest(EQuestDurationType duration) const;
    Prices getPurchasePricesForQuest(EQuestDurationType duration) const;

    int64_t getMinXPRequiredForQuestFeatureUnlock() const { return 50; }
    // Returns whether the player has enough XP to get quests.
    bool qualifiesForMainMenuTileShow() const;

    // Returns the end of the current day or week in seconds since 1970, by the server's clock, or -1 for other
    // durations.
    int64_t getExpiryTimeBasedOnDurationType(EQuestDurationType duration) const;
    // Returns whether the day or week ends so soon that the player shouldn't buy more of its quests.
    bool isEdgeCasePurchase(EQuestDurationType duration) const;

    // Returns up to `count` quests that follow this position of the sequence. The first quests of the configuration are
    // called linear, and each is offered only once. After them, the other quests repeat forever.
    Batch getNextBatchOfQuests(EQuestDurationType duration, int64_t position, int32_t count) const;
    Batch getNextBatchOfQuestsFromLinearQuests(EQuestDurationType duration, int64_t position, int32_t count) const;
    Batch getNextBatchOfQuestsFromLoopableQuests(EQuestDurationType duration, int64_t position, int32_t count) const;

    std::vector<EQuestDurationType> supportedQuestDurationTypes;
    std::map<EQuestDurationType, std::shared_ptr<QuestsConfig>> questConfigs;
    IQuestEligibilityHelper* questEligibilityHelper = nullptr;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    QuestDataManager();

    // Returns null if the file is missing or damaged.
    std::shared_ptr<QuestsConfig> readConfig(EQuestDurationType duration) const;
    // Adds the quest to the batch, or counts it as skipped if the player isn't eligible.
    void consider(const std::shared_ptr<Quest>& quest, Batch& batch) const;

    ScopedConnection restDataChangeConnection;
};
