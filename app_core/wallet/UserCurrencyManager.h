#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"

#include <map>
#include <memory>
#include <set>
#include <string>

struct DbCurrencyLevel;

// The player's wallet: the balance of every currency. Balances are saved in the preferences, and changes are announced
// to listeners and reported to the server. Winnings and losses at a table are reported when the player leaves it;
// everything else is reported immediately. Main thread only.
class UserCurrencyManager {
public:
    // Additional information about a change, sent to the server unchanged. Winnings and losses at a table are reported
    // without it.
    using ExtraParameters = std::map<std::string, std::string>;

    static UserCurrencyManager& getInstance();

    // Returns -1 if the balance was never set.
    int64_t getUserBalance(ECurrency currency) const;
    // Sets the balance, or 0 if `balance` is negative. extraBonus is the part of an increase that comes from fame level
    // and battle pass bonuses. Listeners receive it with the change.
    void setUserBalance(ECurrency currency, int64_t balance, ECurrencySource source,
                        const ExtraParameters& extraParameters = {}, int64_t extraBonus = 0);
    // Adds `delta` to the balance. If it's negative, the player pays that amount.
    void changeUserBalance(ECurrency currency, int64_t delta, ECurrencySource source,
                           const ExtraParameters& extraParameters = {}, int64_t extraBonus = 0);
    std::string getPrefKeyForCurrencyBalance(ECurrency currency) const;

    // Sets the initial balances of a new player.
    void initUserBalanceForFirstTimeIfNeeded();
    void initUserBalanceForFirstTimeIfNeeded_ForNoInternet();

    // Pending amounts, which the player is owed but which aren't credited yet. They are kept if the app restarts.
    std::string getPrefKeyForPendingCurrencyBalance(ECurrency currency) const;
    int64_t getPendingCurrency(ECurrency currency) const;
    void addToPendingCurrency(ECurrency currency, int64_t amount);
    void deductFromPendingCurrency(ECurrency currency, int64_t amount);
    void addAllPendingCurrenciesToUserBalance();

    // Pending deltas: the part of the latest gains that the animated counter on the screen doesn't show yet.
    void addPendingDeltaCurrencyToAnimate(ECurrency currency, int64_t delta);
    int64_t getPendingDeltaCurrencyToAnimate(ECurrency currency) const;
    void clearPendingDeltaCurrencyToAnimate(ECurrency currency);

    // The in-game currency: the player's chips on the table. They are part of the balance. After the player leaves, the
    // amount is out of date until they sit down at the next table.
    void initializeInGameCurrency(ECurrency currency, int64_t amount);
    void onBuyIn(ECurrency currency, int64_t amount);
    int64_t getInGameCurrency(ECurrency currency) const;
    int64_t getOutsideGameCurrency(ECurrency currency) const;
    // Adds the player's winnings or losses since the last call to the balance. tableAmount is what they have on the
    // table now.
    void saveOnInGameAmountChange(ECurrency currency, int64_t tableAmount, const ExtraParameters& extraParameters = {});

    void checkAndSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency, int64_t newBalance,
                                int64_t oldBalance, ECurrencySource source);
    void doSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency, int64_t delta,
                          ECurrencySource source, int64_t timeInSecs);
    // Reports the winnings and losses at a table, with one request per currency.
    void flushPendingSyncs();
    // Returns true until the server confirms the current balance, even after a restart.
    bool isReportPending(ECurrency currency) const;

    // Records a purchase, so that it isn't lost when the server's balance or that of another account replaces the
    // player's: the purchased amount is added to the new balance.
    void noteBought(ECurrency currency, int64_t amount);
    // Returns the amount purchased before the registration, and resets it. Amounts that are already spent or not
    // credited yet don't count.
    int64_t takeBoughtBeforeRegistration(ECurrency currency);
    // Restores the balance of the player's other account. Their current balance never decreases.
    void restoreBalance(ECurrency currency, int64_t balance);

    // updateUserLevel() finds the level whose range contains the balance, and the other two functions return it. If
    // there is none, getUserLevel() returns null and getUserLevelInteger() returns -1.
    void updateUserLevel(ECurrency currency);
    std::shared_ptr<DbCurrencyLevel> getUserLevel(ECurrency currency);
    int32_t getUserLevelInteger(ECurrency currency);
    void updateUserLevelOnCurrencyIncrement(ECurrency currency, ECurrencySource source);
    // Compares the balance with the checkpoint of its level (DbCurrencyLevel::safeAmount). Returns true also if the
    // level has no checkpoint.
    bool hasUserReachedCheckPoint(ECurrency currency);
    void setUserBalanceToStartOfLevel(ECurrency currency, int32_t levelId);

    // The old and new level of a level-up that the player hasn't seen yet. Nothing saves one any more, so both are
    // always -1.
    std::string getPrefKeyForPendingLevelUpOldLevel(ECurrency currency) const;
    std::string getPrefKeyForPendingLevelUpNewLevel(ECurrency currency) const;
    int32_t getPendingLevelUpToShowOldLevel(ECurrency currency) const;
    int32_t getPendingLevelUpToShowNewLevel(ECurrency currency) const;
    void clearPendingLevelUpToShow(ECurrency currency);

private:
    UserCurrencyManager();

    // An entry is null if no level contains the balance.
    std::map<ECurrency, std::shared_ptr<DbCurrencyLevel>> userLevels;
    std::map<ECurrency, int64_t> inGameCurrencies;
    std::map<ECurrency, int64_t> pendingDeltasToAnimate;
    std::set<ECurrency> pendingServerSyncs;
    // Whether the player got their initial balances since the app started.
    bool balanceInitializedThisSession = false;
};
