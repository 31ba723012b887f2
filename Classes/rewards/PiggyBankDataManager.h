#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class InAppItemV2;
class PiggyBankConfig;
enum class ECurrencySource : int32_t;

// Saves a fraction of the chips that the player wins, loses or pays as buy-ins. The player can buy the saved chips.
// Each purchase leads to the next level, which holds more. Main thread only.
class PiggyBankDataManager {
public:
    using Amounts = std::vector<int64_t>;
    using Factors = std::map<ECurrencySource, std::vector<float>>;

    static PiggyBankDataManager& getInstance();

    // Sets the rules that apply until a configuration is read. PiggyBankConfig explains them.
    void intializeData(const Amounts& storageLimits, const Factors& contributionFactors,
                       const Amounts& oneTimeAdditions, const Amounts& deltaUpperLimits);
    // Reads the downloaded configuration. If the file can't be used, the old one is kept.
    void parseCDNConfigJsonFile();

    // The level and the saved amount are stored in the preferences.
    int64_t getPiggyBankLevel() const;
    void setPiggyBankLevel(int64_t level);
    int64_t getSavedAmountInPiggyBank() const;
    void setSavedAmountInPiggyBank(int64_t amount);

    // Values for the current level.
    int64_t getMaxStorageForCurrentPiggyLevel() const;
    int64_t getDeltaUpperLimit() const;
    int64_t getOneTimeFreeAmountInPiggyBankForCurrentLevel() const;
    float getContributionFactorForEventAndLevel(ECurrencySource source, int64_t level) const;
    // Returns the store's pack for the current level, or null if there is none.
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
