#pragma once

#include <cstdint>
#include <map>
#include <vector>

enum class ECurrencySource : int32_t;

// Saves a share of what the player wins, for him to buy back. Main thread only.
class PiggyBankDataManager {
public:
    using Amounts = std::vector<int64_t>;
    using Factors = std::map<ECurrencySource, std::vector<float>>;

    static PiggyBankDataManager& getInstance();

    // One value for each level; the factors say what share of a win is saved.
    void intializeData(const Amounts& storageLimits, const Factors& contributionFactors,
                       const Amounts& oneTimeAdditions, const Amounts& deltaUpperLimits);
    void parseCDNConfigJsonFile();
    void addChipsToPiggyBank(ECurrencySource source, int64_t amount);
    bool isPiggyBankFull() const;
};
