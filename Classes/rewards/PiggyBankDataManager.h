#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class InAppItemV2;
class PiggyBankConfig;
enum class ECurrencySource : int32_t;

// Saves a share of what the player plays for, for him to buy back. Each purchase leads to the next level, which holds
// more. Main thread only.
class PiggyBankDataManager {
public:
    using Amounts = std::vector<int64_t>;
    using Factors = std::map<ECurrencySource, std::vector<float>>;

    static PiggyBankDataManager& getInstance();

    // One value for each level; the factors say what share of a win is saved.
    void intializeData(const Amounts& storageLimits, const Factors& contributionFactors,
                       const Amounts& oneTimeAdditions, const Amounts& deltaUpperLimits);
    // Without a usable file all stays as it is.
    void parseCDNConfigJsonFile();

    // Both are kept in the preferences.
    int64_t getPiggyBankLevel() const;
    void setPiggyBankLevel(int64_t level);
    int64_t getSavedAmountInPiggyBank() const;
    void setSavedAmountInPiggyBank(int64_t amount);

    // Of the current level.
    int64_t getMaxStorageForCurrentPiggyLevel() const;
    int64_t getDeltaUpperLimit() const;
    int64_t getOneTimeFreeAmountInPiggyBankForCurrentLevel() const;
    float getContributionFactorForEventAndLevel(ECurrencySource source, int64_t level) const;
    // Its pack; null while the store has none.
    InAppItemV2* getInAppItemForCurrentPiggyLevel() const;

    void addChipsToPiggyBank(ECurrencySource source, int64_t amount);
    bool isPiggyBankFull() const;
    void updatePiggyBankLevelandCurrencyAfterPurchase();

private:
    PiggyBankDataManager();

    std::shared_ptr<PiggyBankConfig> config;
    ScopedConnection buyIn;
    ScopedConnection potWin;
    ScopedConnection potLose;
    ScopedConnection configFetched;
};
