/*
 * Keeps the player's balances in the preferences, one key per currency, and reports them to the
 * server. Nearly every change ends in setUserBalance, which saves the balance, refreshes the
 * cached level, tells the listeners and then sends or queues a report. Changes of COIN and XP at
 * the table are only queued, until flushPendingSyncs sends them. Amounts that are on a table
 * remain part of the balance and are tracked beside it. Table amounts, queued reports, cached
 * levels and animation deltas live in memory only, while pending and purchased amounts are stored
 * in the preferences.
 */
#include "app_core/wallet/UserCurrencyManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

// The initial balances of a new player.
constexpr int64_t startCoins = 30000;
constexpr int64_t startGems = 0;
// Initial gems of a player whose balance was migrated from an older format, which had no gems.
constexpr int64_t gemsAfterOldSilver = 4;
// Gems of a new player whose first start is offline.
constexpr int64_t gemsWithoutInternet = 3;
// Limit for the chips from one secret gift or daily bonus.
constexpr int64_t maxCoinsOfOneBonus = 1000000;

// Preferences that store purchased amounts (see noteBought). The currency's name is appended to each key.
constexpr const char* boughtBeforeRegistration = "BOUGHT_BEFORE_REGISTRATION_";
constexpr const char* boughtBeforeRestoration = "BOUGHT_BEFORE_RESTORATION_";

// Adds to a balance without overflowing.
int64_t increased(int64_t balance, int64_t delta) {
    balance = std::max<int64_t>(balance, 0);
    const int64_t room = std::numeric_limits<int64_t>::max() - balance;
    return balance + std::min(delta, room);
}

// Relies on the numeric order of ECurrencySource: every source from POKER_GAME to INGAME_EARNING
// counts, both included. A new enum value placed between them would be queued instead of sent at
// once.
bool isChangeAtTable(ECurrency currency, ECurrencySource source) {
    return (currency == ECurrency::COIN || currency == ECurrency::XP) && source >= ECurrencySource::POKER_GAME &&
           source <= ECurrencySource::INGAME_EARNING;
}

// Returns true for currencies whose counters are animated.
bool isAnimated(ECurrency currency) {
    return currency == ECurrency::FAMEPOINTS || currency == ECurrency::BATTLE_PASS_POINTS;
}

// Resets the purchased amount and returns the part that the player still has.
int64_t takeBought(const char* prefix, ECurrency currency) {
    const std::string key = prefix + ECurrency_toString(currency);
    const int64_t bought = GameUserPreferences::Inst().getInt64ForKey(key, 0);
    if (bought == 0)
        return 0;
    GameUserPreferences::Inst().setInt64ForKey(key, 0);
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    return std::clamp<int64_t>(bought - wallet.getPendingCurrency(currency), 0,
                               std::max<int64_t>(wallet.getUserBalance(currency), 0));
}

int64_t amountIn(const std::map<ECurrency, int64_t>& amounts, ECurrency currency) {
    const auto found = amounts.find(currency);
    return found == amounts.end() ? 0 : found->second;
}

int32_t levelIdOr(const std::shared_ptr<DbCurrencyLevel>& level, int32_t fallback) {
    return level ? level->levelId : fallback;
}

} // namespace

UserCurrencyManager& UserCurrencyManager::getInstance() {
    static UserCurrencyManager instance;
    return instance;
}

// Registers how a balance is reported again when ServerReports asks for it. The report name is the
// currency's name, as passed to mark() and expectAnswer(). It carries the current balance with a
// delta of 0, because the original change is no longer known here. Capturing `this` works because
// the only instance is a static one.
UserCurrencyManager::UserCurrencyManager() {
    ServerReports::getInstance().setTell(ServerReports::balance, [this](const std::string& name, const std::string&,
                                                                        const ServerReports::Answer& answer) {
        const ECurrency currency = ECurrency_fromString(name);
        ServerRestAPI::getInstance().saveUserCurrencyOnServer(
            currency, getUserBalance(currency), 0, ECurrencySource_toString(ECurrencySource::UNKOWN), {}, answer);
    });
}

// Returns -1 if the balance was never set, which the initialisation needs to tell apart from a
// balance of 0. Code that calculates with the result has to treat -1 as 0.
int64_t UserCurrencyManager::getUserBalance(ECurrency currency) const {
    return GameUserPreferences::Inst().getInt64ForKey(getPrefKeyForCurrencyBalance(currency), -1);
}

void UserCurrencyManager::setUserBalance(ECurrency currency, int64_t balance, ECurrencySource source,
                                         const ExtraParameters& extraParameters, int64_t extraBonus) {
    const int64_t oldBalance = getUserBalance(currency);
    // Must be read before the new balance is stored and the cache refreshed, or listeners would
    // get the same level twice. A balance that was never set has level 0.
    const int32_t oldLevelId = oldBalance >= 0 ? levelIdOr(getUserLevel(currency), 0) : 0;

    const int64_t newBalance = std::max<int64_t>(balance, 0);
    engine::log("wallet: %s %lld -> %lld, %s", ECurrency_toString(currency).c_str(), static_cast<long long>(oldBalance),
                static_cast<long long>(newBalance), ECurrencySource_toString(source).c_str());
    {
        // The balance and the mark that it needs reporting are written together, so a killed app
        // can't keep a new balance without the reminder to report it.
        const GameUserPreferences::OneWrite withMark;
        GameUserPreferences::Inst().setInt64ForKey(getPrefKeyForCurrencyBalance(currency), newBalance);
        // The server knows the initial balances, so they needn't be reported.
        if (source != ECurrencySource::INIT_USER_BALANCE && currency != ECurrency::LINEAR_COLLECTABLE_POINTS1)
            ServerReports::getInstance().mark(ServerReports::balance, ECurrency_toString(currency));
    }
    // The system could write it to the disk half a minute later.
    ZvFileUtils::getInstance().syncPreferencesSoon();
    // Has to run before the signal, which reads the new level from the cache.
    updateUserLevelOnCurrencyIncrement(currency, source);

    // Listeners may change the balance again. After this point, newBalance may not be the balance any more.
    SignalManager::currencyBalanceChangedSignal(currency, oldBalance, newBalance, oldLevelId,
                                                levelIdOr(getUserLevel(currency), 0), source, extraBonus);
    checkAndSyncWithServer(extraParameters, currency, newBalance, oldBalance, source);
    if (currency == ECurrency::COIN)
        GameUserPreferences::Inst().checkAndSetLifeTimeMaxCoinBalance(newBalance);
}

// Only increases from the two bonus sources are limited: a daily bonus of 1,500,000 chips adds
// 1,000,000. A negative delta lowers the balance, but not below 0.
void UserCurrencyManager::changeUserBalance(ECurrency currency, int64_t delta, ECurrencySource source,
                                            const ExtraParameters& extraParameters, int64_t extraBonus) {
    if (currency == ECurrency::COIN &&
        (source == ECurrencySource::SECRET_GIFT || source == ECurrencySource::DAILY_BONUS))
        delta = std::min(delta, maxCoinsOfOneBonus);
    // Recorded before the balance changes, because setUserBalance calls the listeners, and they
    // may already ask for the amount to animate.
    if (isAnimated(currency))
        addPendingDeltaCurrencyToAnimate(currency, delta);
    setUserBalance(currency, increased(getUserBalance(currency), delta), source, extraParameters, extraBonus);
}

// The currency's name is part of the stored key, so a changed name would make the existing balance
// look as if it was never set.
std::string UserCurrencyManager::getPrefKeyForCurrencyBalance(ECurrency currency) const {
    return KEY_PREFIX_USERCURRENCYBALANCE + ECurrency_toString(currency);
}

// Can run at every start, because it fills in only balances that are still unset. All of them are
// saved in one write.
void UserCurrencyManager::initUserBalanceForFirstTimeIfNeeded() {
    const auto start = [this](ECurrency currency, int64_t balance) {
        setUserBalance(currency, balance, ECurrencySource::INIT_USER_BALANCE);
    };

    // If a player has chips but no gems, their balance comes from an older format without gems.
    const GameUserPreferences::OneWrite together;
    if (getUserBalance(ECurrency::COIN) == -1) {
        const std::string oldSilver = GameUserPreferences::Inst().getStringForKey(KEY_USER_SILVER_AMOUNT, "");
        if (oldSilver.empty()) {
            // Remembered in memory, so that the gems for an offline start go only to a player who
            // was created in this session.
            balanceInitializedThisSession = true;
            start(ECurrency::COIN, startCoins);
            start(ECurrency::GEMS, startGems);
        } else {
            start(ECurrency::COIN, Utils::stringToInt64(oldSilver));
        }
    } else if (getUserBalance(ECurrency::GEMS) == -1) {
        start(ECurrency::GEMS, gemsAfterOldSilver);
    }

    for (const ECurrency currency : {ECurrency::FAMEPOINTS, ECurrency::XP, ECurrency::BATTLE_PASS_POINTS})
        if (getUserBalance(currency) < 0)
            start(currency, 0);
}

// Must run after initUserBalanceForFirstTimeIfNeeded in the same session. It sets the gems to 3
// instead of adding 3, so a player who already has 3 or more keeps them.
void UserCurrencyManager::initUserBalanceForFirstTimeIfNeeded_ForNoInternet() {
    if (balanceInitializedThisSession && !PlatformUtilities::isConnectedToInternet() &&
        getUserBalance(ECurrency::GEMS) < gemsWithoutInternet)
        setUserBalance(ECurrency::GEMS, gemsWithoutInternet, ECurrencySource::INIT_USER_BALANCE);
}

std::string UserCurrencyManager::getPrefKeyForPendingCurrencyBalance(ECurrency currency) const {
    return std::string(PENDING_AMOUNT_TO_ADD_IN_USER_BAL) + "_" + ECurrency_toString(currency);
}

int64_t UserCurrencyManager::getPendingCurrency(ECurrency currency) const {
    return GameUserPreferences::Inst().getInt64ForKey(getPrefKeyForPendingCurrencyBalance(currency), 0);
}

void UserCurrencyManager::addToPendingCurrency(ECurrency currency, int64_t amount) {
    GameUserPreferences::Inst().setInt64ForKey(getPrefKeyForPendingCurrencyBalance(currency),
                                               getPendingCurrency(currency) + amount);
}

void UserCurrencyManager::deductFromPendingCurrency(ECurrency currency, int64_t amount) {
    addToPendingCurrency(currency, -amount);
}

// Moves only COIN and GEMS; pending amounts in other currencies stay where they are, as do amounts
// of 0 or less.
void UserCurrencyManager::addAllPendingCurrenciesToUserBalance() {
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS}) {
        const int64_t amount = getPendingCurrency(currency);
        if (amount > 0) {
            // The deduction and the credit share one write, so a killed app neither loses the
            // amount nor adds it twice. The deduction comes first, so listeners of the balance no
            // longer see the amount as pending.
            const GameUserPreferences::OneWrite together;
            deductFromPendingCurrency(currency, amount);
            changeUserBalance(currency, amount, ECurrencySource::UNKOWN);
        }
    }
}

void UserCurrencyManager::addPendingDeltaCurrencyToAnimate(ECurrency currency, int64_t delta) {
    pendingDeltasToAnimate[currency] += delta;
}

int64_t UserCurrencyManager::getPendingDeltaCurrencyToAnimate(ECurrency currency) const {
    return amountIn(pendingDeltasToAnimate, currency);
}

void UserCurrencyManager::clearPendingDeltaCurrencyToAnimate(ECurrency currency) {
    pendingDeltasToAnimate[currency] = 0;
}

// Replaces the recorded table amount, whereas onBuyIn adds to it. One of them has to record the
// stake before saveOnInGameAmountChange is called, which would otherwise count the whole stake as
// winnings.
void UserCurrencyManager::initializeInGameCurrency(ECurrency currency, int64_t amount) {
    inGameCurrencies[currency] = amount;
}

// Leaves the balance alone, since chips on the table still belong to the player. With a balance of
// 10,000, a buy-in of 2,000 makes getOutsideGameCurrency return 8,000.
void UserCurrencyManager::onBuyIn(ECurrency currency, int64_t amount) {
    inGameCurrencies[currency] += amount;
}

int64_t UserCurrencyManager::getInGameCurrency(ECurrency currency) const {
    return amountIn(inGameCurrencies, currency);
}

int64_t UserCurrencyManager::getOutsideGameCurrency(ECurrency currency) const {
    return getUserBalance(currency) - getInGameCurrency(currency);
}

// Books only the difference from the last known table amount: going from 2,000 to 2,600 adds 600
// to the balance, and going to 1,500 takes away 500. Repeating the same amount changes nothing.
void UserCurrencyManager::saveOnInGameAmountChange(ECurrency currency, int64_t tableAmount,
                                                   const ExtraParameters& extraParameters) {
    const int64_t difference = tableAmount - getInGameCurrency(currency);
    if (difference == 0)
        return;
    // Updated before the balance, so that listeners who ask for the amount outside the game see
    // both values from the same moment.
    inGameCurrencies[currency] = tableAmount;
    if (isAnimated(currency))
        addPendingDeltaCurrencyToAnimate(currency, difference);
    setUserBalance(currency, increased(getUserBalance(currency), difference), ECurrencySource::INGAME_EARNING,
                   extraParameters);
}

void UserCurrencyManager::checkAndSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency,
                                                 int64_t newBalance, int64_t oldBalance, ECurrencySource source) {
    // Matches the exception in setUserBalance, which doesn't mark this currency. If only one of
    // the two were changed, there would be marks without a request or requests without a mark.
    if (currency == ECurrency::LINEAR_COLLECTABLE_POINTS1)
        return;
    if (isChangeAtTable(currency, source)) {
        // Neither the delta nor the source is kept, because the later report sends the whole
        // balance.
        pendingServerSyncs.insert(currency);
        return;
    }
    // The timestamp is stored per currency, and a queued change at the table doesn't update it.
    const int64_t now = GameClock::now();
    GameUserPreferences::Inst().setInt64ForKey(PREF_USER_CURRENCY_TIMESTAMP + ECurrency_toString(currency), now);
    // An unset balance of -1 counts as 0, so first chips of 30,000 give a delta of 30,000 and not
    // 30,001.
    doSyncWithServer(extraParameters, currency, newBalance - std::max<int64_t>(oldBalance, 0), source, now);
}

void UserCurrencyManager::doSyncWithServer(const ExtraParameters& extraParameters, ECurrency currency, int64_t delta,
                                           ECurrencySource source, int64_t /*timeInSecs*/) {
    // Always sends the whole balance, but only after it is saved: until then, killing the app could still undo the
    // change.
    GameUserPreferences::OneWrite::whenWritten([this, extraParameters, currency, delta, source] {
        ServerRestAPI::getInstance().saveUserCurrencyOnServer(
            currency, getUserBalance(currency), delta, ECurrencySource_toString(source), extraParameters,
            ServerReports::getInstance().expectAnswer(ServerReports::balance, ECurrency_toString(currency)));
    });
}

// Empties the set before sending, so a currency queued in the meantime lands in the new set and
// doesn't disturb the loop. The delta is 0 and the source unknown, because one report may cover
// several hands.
void UserCurrencyManager::flushPendingSyncs() {
    for (const ECurrency currency : std::exchange(pendingServerSyncs, {}))
        doSyncWithServer({}, currency, 0, ECurrencySource::UNKOWN, GameClock::now());
}

bool UserCurrencyManager::isReportPending(ECurrency currency) const {
    return ServerReports::getInstance().find(ServerReports::balance, ECurrency_toString(currency)).has_value();
}

// Keeps two independent counters, and a purchase may go into both. One counts while there is no
// valid local user id, the other until the player has decided about restoring data. Each is
// emptied by its own take, so using one doesn't affect the other.
void UserCurrencyManager::noteBought(ECurrency currency, int64_t amount) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const auto add = [&](const char* prefix) {
        const std::string key = prefix + ECurrency_toString(currency);
        preferences.setInt64ForKey(key, increased(preferences.getInt64ForKey(key, 0), amount));
    };
    if (UserDetailManager::localUserId() < 1)
        add(boughtBeforeRegistration);
    if (!preferences.getBoolForKey(DID_TAKE_DECISION_ON_USER_DATA_RESTORE, false))
        add(boughtBeforeRestoration);
}

int64_t UserCurrencyManager::takeBoughtBeforeRegistration(ECurrency currency) {
    return takeBought(boughtBeforeRegistration, currency);
}

// Never lowers the balance on this device. Example: 1,000 restored plus 300 bought here gives
// 1,300, which replaces a local 900, while a local 2,000 would stay.
void UserCurrencyManager::restoreBalance(ECurrency currency, int64_t balance) {
    // Must come before setUserBalance, because takeBought limits the purchases to what is left of
    // the local balance.
    const int64_t withBought = increased(balance, takeBought(boughtBeforeRestoration, currency));
    setUserBalance(currency, std::max(withBought, getUserBalance(currency)),
                   ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE);
}

void UserCurrencyManager::updateUserLevel(ECurrency currency) {
    userLevels[currency] = DbCurrencyLevel::getLevelByAmount(currency, getUserBalance(currency));
}

std::shared_ptr<DbCurrencyLevel> UserCurrencyManager::getUserLevel(ECurrency currency) {
    // Tests for the entry and not for null, so a currency without a matching level isn't looked up
    // again on each call. The cache stays right because setUserBalance refreshes it after each
    // change.
    if (!userLevels.contains(currency))
        updateUserLevel(currency);
    return userLevels[currency];
}

// Returns -1 if there is no level, unlike the balance signal, which reports 0 in that case.
int32_t UserCurrencyManager::getUserLevelInteger(ECurrency currency) {
    return levelIdOr(getUserLevel(currency), -1);
}

// Runs for decreases too, so the level can also go down.
void UserCurrencyManager::updateUserLevelOnCurrencyIncrement(ECurrency currency, ECurrencySource /*source*/) {
    updateUserLevel(currency);
}

// A level counts as reached if it has no usable checkpoint: there is no level, it spans a single
// amount, or its safeAmount is negative. Otherwise, with a safeAmount of 500, a balance of 499 is
// not enough and 500 is.
bool UserCurrencyManager::hasUserReachedCheckPoint(ECurrency currency) {
    const std::shared_ptr<DbCurrencyLevel> level = getUserLevel(currency);
    return !level || level->min == level->max || level->safeAmount < 0 || getUserBalance(currency) >= level->safeAmount;
}

// Can raise or lower the balance. If the level doesn't exist, nothing changes.
void UserCurrencyManager::setUserBalanceToStartOfLevel(ECurrency currency, int32_t levelId) {
    if (const auto level = DbCurrencyLevel::getLevelByLevelId(currency, levelId))
        setUserBalance(currency, level->min, ECurrencySource::FAME_SYSTEM_SEASON_END);
}

std::string UserCurrencyManager::getPrefKeyForPendingLevelUpOldLevel(ECurrency currency) const {
    return PENDING_LEVEL_UP_OLDLEVELID_FOR_CURRENCY + ECurrency_toString(currency);
}

std::string UserCurrencyManager::getPrefKeyForPendingLevelUpNewLevel(ECurrency currency) const {
    return PENDING_LEVEL_UP_NEWLEVELID_FOR_CURRENCY + ECurrency_toString(currency);
}

int32_t UserCurrencyManager::getPendingLevelUpToShowOldLevel(ECurrency currency) const {
    return GameUserPreferences::Inst().getIntegerForKey(getPrefKeyForPendingLevelUpOldLevel(currency), -1);
}

int32_t UserCurrencyManager::getPendingLevelUpToShowNewLevel(ECurrency currency) const {
    return GameUserPreferences::Inst().getIntegerForKey(getPrefKeyForPendingLevelUpNewLevel(currency), -1);
}

// Stores -1, which the two getters also return for a missing preference, so cleared and never set
// look the same to callers.
void UserCurrencyManager::clearPendingLevelUpToShow(ECurrency currency) {
    GameUserPreferences::Inst().setIntegerForKey(getPrefKeyForPendingLevelUpOldLevel(currency), -1);
    GameUserPreferences::Inst().setIntegerForKey(getPrefKeyForPendingLevelUpNewLevel(currency), -1);
}
