#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"

#include <map>
#include <memory>
#include <set>
#include <string>

struct DbCurrencyLevel;

// The player's wallet: the balance of every currency, kept in the preferences, announced to all listeners and reported
// to the server, at once or, for what is won and lost at a table, when the player leaves it. Main thread only.
class UserCurrencyManager {
public:
    // Describes a change for the server and is sent with it as it is.
    using ExtraParameters = std::map<std::string, std::string>;

    static UserCurrencyManager& getInstance();

    // -1 when it was never set.
    int64_t getUserBalance(ECurrency currency) const;
    // Below 0 counts as 0. The bonus is the share of an increase that comes from percentages of fame level and battle
    // pass; listeners get it with the change.
    void setUserBalance(ECurrency currency, int64_t balance, ECurrencySource source,
                        const ExtraParameters& extraParameters = {}, int64_t extraBonus = 0);
    // A negative amount pays a cost.
    void changeUserBalance(ECurrency currency, int64_t delta, ECurrencySource source,
                           const ExtraParameters& extraParameters = {}, int64_t extraBonus = 0);
    std::string getPrefKeyForCurrencyBalance(ECurrency currency) const;

    // What a new player starts with.
    void initUserBalanceForFirstTimeIfNeeded();
    void initUserBalanceForFirstTimeIfNeeded_ForNoInternet();

    // Amounts that are granted, but not credited yet. They survive a restart.
    std::string getPrefKeyForPendingCurrencyBalance(ECurrency currency) const;
    int64_t getPendingCurrency(ECurrency currency) const;
    void addToPendingCurrency(ECurrency currency, int64_t amount);
    void deductFromPendingCurrency(ECurrency currency, int64_t amount);
    void addAllPendingCurrenciesToUserBalance();

    // By how much a counter on the screen still has to run.
    void addPendingDeltaCurrencyToAnimate(ECurrency currency, int64_t delta);
    int64_t getPendingDeltaCurrencyToAnimate(ECurrency currency) const;
    void clearPendingDeltaCurrencyToAnimate(ECurrency currency);

    // What lies on the table is part of the balance. Nothing clears it when a table is left; the next table sets it.
    void initializeInGameCurrency(ECurrency currency, int64_t amount);
    void onBuyIn(ECurrency currency, int64_t amount);
    int64_t getInGameCurrency(ECurrency currency) const;
    int64_t getOutsideGameCurrency(ECurrency currency) const;
    // Books what the table changed since it was told last.
    void saveOnInGameAmountChange(ECurrency currency, int64_t tableAmount, const ExtraParameters& extraParameters = {});

    void checkAndSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency, int64_t newBalance,
                                int64_t oldBalance, ECurrencySource source);
    void doSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency, int64_t delta,
                          ECurrencySource source, int64_t timeInSecs);
    // Reports what was won and lost at a table, with one request for each currency.
    void flushPendingSyncs();
    // Whether the server has not heard of the balance yet. Also after a restart.
    bool isReportPending(ECurrency currency) const;

    // What a purchase brought. It comes on top of what the server tells when it first names him, and of what he has in
    // another account that he restores.
    void noteBought(ECurrency currency, int64_t amount);
    // Without what was spent already or is still to be credited.
    int64_t takeBoughtBeforeRegistration(ECurrency currency);
    // The balance of another account of his becomes his here. It gives, and never takes.
    void restoreBalance(ECurrency currency, int64_t balance);

    // The level that holds the balance; null, or -1, when there is none.
    void updateUserLevel(ECurrency currency);
    std::shared_ptr<DbCurrencyLevel> getUserLevel(ECurrency currency);
    int32_t getUserLevelInteger(ECurrency currency);
    void updateUserLevelOnCurrencyIncrement(ECurrency currency, ECurrencySource source);
    // True as well in a level without a checkpoint.
    bool hasUserReachedCheckPoint(ECurrency currency);
    void setUserBalanceToStartOfLevel(ECurrency currency, int32_t levelId);

    // A level-up that the player has not seen yet; -1 when there is none.
    std::string getPrefKeyForPendingLevelUpOldLevel(ECurrency currency) const;
    std::string getPrefKeyForPendingLevelUpNewLevel(ECurrency currency) const;
    int32_t getPendingLevelUpToShowOldLevel(ECurrency currency) const;
    int32_t getPendingLevelUpToShowNewLevel(ECurrency currency) const;
    void clearPendingLevelUpToShow(ECurrency currency);

private:
    UserCurrencyManager();

    // An entry may be null: no level holds that balance.
    std::map<ECurrency, std::shared_ptr<DbCurrencyLevel>> userLevels;
    std::map<ECurrency, int64_t> inGameCurrencies;
    std::map<ECurrency, int64_t> pendingDeltasToAnimate;
    std::set<ECurrency> pendingServerSyncs;
    // This run gave the player what he starts with.
    bool balanceInitializedThisSession = false;
};
