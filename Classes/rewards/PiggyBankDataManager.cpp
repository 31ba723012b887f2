#include "Classes/rewards/PiggyBankDataManager.h"

// The piggy bank is missing: nothing is saved.

PiggyBankDataManager& PiggyBankDataManager::getInstance() {
    static PiggyBankDataManager instance;
    return instance;
}

void PiggyBankDataManager::intializeData(const Amounts&, const Factors&, const Amounts&, const Amounts&) {}

void PiggyBankDataManager::parseCDNConfigJsonFile() {}

void PiggyBankDataManager::addChipsToPiggyBank(ECurrencySource, int64_t) {}

bool PiggyBankDataManager::isPiggyBankFull() const {
    return false;
}
