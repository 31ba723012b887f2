/*
 * Reads currency balances from the preference store, where each currency has its own key and its
 * balance is kept as decimal text. The other methods leave the store alone: the ones that change
 * something have no effect, and the number getters return fixed values. Balances therefore change
 * only when something else writes to the store, and the next read sees it because nothing is
 * cached here.
 */
#include "app_core/UserCurrencyManager.h"

#include "engine/store/Store.h"

// Missing: changes, levels and reports to the server.

UserCurrencyManager& UserCurrencyManager::getInstance() {
    // One instance for the whole process, built when first asked for.
    static UserCurrencyManager instance;
    return instance;
}

int64_t UserCurrencyManager::getUserBalance(ECurrency currency) const {
    // A currency without a stored balance reads as -1, which sets it apart from a real balance of
    // 0. The text "250" gives 250, text that doesn't start with a number gives 0, and a number too
    // large for 64 bits is cut to the largest value.
    return std::strtoll(engine::store().getString(getPrefKeyForCurrencyBalance(currency), "-1").c_str(), nullptr, 10);
}

std::string UserCurrencyManager::getPrefKeyForCurrencyBalance(ECurrency currency) const {
    // The prefix and the currency's name together form the saved key. Changing either makes
    // existing balances read as -1.
    return "KEY_PREFIX_USERCURRENCYBALANCE" + ECurrency_toString(currency);
}

void UserCurrencyManager::setUserBalance(ECurrency, int64_t, ECurrencySource, const ExtraParameters&, int64_t) {}

void UserCurrencyManager::changeUserBalance(ECurrency, int64_t, ECurrencySource, const ExtraParameters&, int64_t) {}

void UserCurrencyManager::initUserBalanceForFirstTimeIfNeeded() {}

void UserCurrencyManager::initUserBalanceForFirstTimeIfNeeded_ForNoInternet() {}

std::string UserCurrencyManager::getPrefKeyForPendingCurrencyBalance(ECurrency) const {
    return "";
}

// Nothing is ever pending, whatever was passed to addToPendingCurrency.
int64_t UserCurrencyManager::getPendingCurrency(ECurrency) const {
    return 0;
}

void UserCurrencyManager::addToPendingCurrency(ECurrency, int64_t) {}

void UserCurrencyManager::deductFromPendingCurrency(ECurrency, int64_t) {}

void UserCurrencyManager::addAllPendingCurrenciesToUserBalance() {}

void UserCurrencyManager::addPendingDeltaCurrencyToAnimate(ECurrency, int64_t) {}

// Zero for every currency, so there is no change to animate.
int64_t UserCurrencyManager::getPendingDeltaCurrencyToAnimate(ECurrency) const {
    return 0;
}

void UserCurrencyManager::clearPendingDeltaCurrencyToAnimate(ECurrency) {}

void UserCurrencyManager::initializeInGameCurrency(ECurrency, int64_t) {}

void UserCurrencyManager::onBuyIn(ECurrency, int64_t) {}

// Stays 0 even after initializeInGameCurrency or onBuyIn.
int64_t UserCurrencyManager::getInGameCurrency(ECurrency) const {
    return 0;
}

int64_t UserCurrencyManager::getOutsideGameCurrency(ECurrency) const {
    return 0;
}

void UserCurrencyManager::saveOnInGameAmountChange(ECurrency, int64_t, const ExtraParameters&) {}

void UserCurrencyManager::checkAndSyncWithServer(const ExtraParameters&, ECurrency, int64_t, int64_t, ECurrencySource) {
}

void UserCurrencyManager::doSyncWithServer(const ExtraParameters&, ECurrency, int64_t, ECurrencySource, int64_t) {}

void UserCurrencyManager::flushPendingSyncs() {}

void UserCurrencyManager::updateUserLevel(ECurrency) {}

// Null for every currency; check before reading the level.
std::shared_ptr<DbCurrencyLevel> UserCurrencyManager::getUserLevel(ECurrency) {
    return {};
}

// Gives -1 and not 0, so don't use the result as an index.
int32_t UserCurrencyManager::getUserLevelInteger(ECurrency) {
    return -1;
}

void UserCurrencyManager::updateUserLevelOnCurrencyIncrement(ECurrency, ECurrencySource) {}

// False for every currency, whatever its balance.
bool UserCurrencyManager::hasUserReachedCheckPoint(ECurrency) {
    return false;
}

void UserCurrencyManager::setUserBalanceToStartOfLevel(ECurrency, int32_t) {}

std::string UserCurrencyManager::getPrefKeyForPendingLevelUpOldLevel(ECurrency) const {
    return "";
}

std::string UserCurrencyManager::getPrefKeyForPendingLevelUpNewLevel(ECurrency) const {
    return "";
}

// Both pending level getters return -1, so old and new level are equal and describe no rise.
int32_t UserCurrencyManager::getPendingLevelUpToShowOldLevel(ECurrency) const {
    return -1;
}

int32_t UserCurrencyManager::getPendingLevelUpToShowNewLevel(ECurrency) const {
    return -1;
}

void UserCurrencyManager::clearPendingLevelUpToShow(ECurrency) {}
