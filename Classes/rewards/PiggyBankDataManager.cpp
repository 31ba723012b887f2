/*
 * Puts a share of the chips from buy-ins, wins and losses into the piggy bank. The constructor
 * connects the game signals to addChipsToPiggyBank through tables that give the contribution key
 * for each game. The rules come from the configuration, while the level and the saved amount are
 * kept in the preferences. The configuration starts empty, which makes every limit 0, so nothing
 * is saved until rules arrive. After a purchase the bank moves up one level and starts again.
 */
#include "Classes/rewards/PiggyBankDataManager.h"

#include "Classes/rewards/PiggyBankConfig.h"
#include "Classes/store/EInAppType.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/ECurrencySource.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr auto configType = ECDNConfigType::PIGGY_BANK_CONFIG;

// Maps each game to its key in PiggyBankConfig::contributionFactors.
using Sources = std::map<EGameId, ECurrencySource>;
// A game that isn't in a table saves nothing for that kind of event.
const Sources buyIns = {{EGameId::SITNGO, ECurrencySource::SIT_N_GO_GAME_BUY_IN},
                        {EGameId::CHAADAR, ECurrencySource::CHAADAR_GAME_BUY_IN}};
const Sources wins = {{EGameId::POKER, ECurrencySource::POKER_POT_WIN},
                      {EGameId::BLACKJACK, ECurrencySource::BLACKJACK_HAND},
                      {EGameId::TEENPATTI, ECurrencySource::TEENPATTI}};
// Blackjack has the same key here as in `wins`, so one factor covers both results.
const Sources losses = {{EGameId::BLACKJACK, ECurrencySource::BLACKJACK_HAND},
                        {EGameId::POKER, ECurrencySource::POKER_LOOSE}};

// Returns the last value if the level isn't listed.
template <typename T>
T valueAt(const std::vector<T>& values, int64_t level) {
    // An empty list gives 0 for numbers and null for pointers.
    if (values.empty())
        return {};
    // With the values {10, 20, 30}, level 1 gives 20 and level 7 gives 30. A negative level also
    // gives the last value.
    const bool listed = level >= 0 && level < static_cast<int64_t>(values.size());
    return listed ? values[static_cast<size_t>(level)] : values.back();
}

} // namespace

PiggyBankDataManager& PiggyBankDataManager::getInstance() {
    static PiggyBankDataManager instance;
    return instance;
}

PiggyBankDataManager::PiggyBankDataManager() : config(std::make_shared<PiggyBankConfig>()) {
    // The returned callback keeps a reference to its table, not a copy. This works because the
    // tables are constants of this namespace and outlive the connections. Don't pass a temporary
    // table.
    const auto save = [this](const Sources& sources) {
        return [this, &sources](EGameId game, int64_t amount) {
            if (const auto source = sources.find(game); source != sources.end())
                addChipsToPiggyBank(source->second, amount);
        };
    };
    buyIn = SignalManager::onBuyIn.connect(save(buyIns));
    potWin = SignalManager::onPotWin.connect(save(wins));
    potLose = SignalManager::onPotLose.connect(save(losses));
    configFetched = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        // The signal reports other downloads too, so both the kind of data and the configuration
        // must match.
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == static_cast<int64_t>(configType))
            parseCDNConfigJsonFile();
    });
}

void PiggyBankDataManager::intializeData(const Amounts& storageLimits, const Factors& contributionFactors,
                                         const Amounts& oneTimeAdditions, const Amounts& deltaUpperLimits) {
    // Changes the current configuration object in place, so whoever shares it sees the new rules.
    config->storageLimits = storageLimits;
    config->contributionFactors = contributionFactors;
    config->oneTimeAdditions = oneTimeAdditions;
    config->deltaUpperLimits = deltaUpperLimits;
}

void PiggyBankDataManager::parseCDNConfigJsonFile() {
    const bool readable = readCDNConfigFile(configType, config);
    // Sent after a failed read too, with `readable` telling listeners which it was.
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), readable, nullptr);
}

int64_t PiggyBankDataManager::getPiggyBankLevel() const {
    return GameUserPreferences::Inst().getInt64ForKey(PIGGY_BANK_LEVEL, 0);
}

void PiggyBankDataManager::setPiggyBankLevel(int64_t level) {
    GameUserPreferences::Inst().setInt64ForKey(PIGGY_BANK_LEVEL, level);
}

int64_t PiggyBankDataManager::getSavedAmountInPiggyBank() const {
    // Until an amount is stored, the bank counts as holding the level's one-time addition.
    return GameUserPreferences::Inst().getInt64ForKey(PIGGY_BANK_SAVED_AMOUNT,
                                                      getOneTimeFreeAmountInPiggyBankForCurrentLevel());
}

void PiggyBankDataManager::setSavedAmountInPiggyBank(int64_t amount) {
    GameUserPreferences::Inst().setInt64ForKey(PIGGY_BANK_SAVED_AMOUNT, amount);
}

int64_t PiggyBankDataManager::getMaxStorageForCurrentPiggyLevel() const {
    return valueAt(config->storageLimits, getPiggyBankLevel());
}

int64_t PiggyBankDataManager::getDeltaUpperLimit() const {
    return valueAt(config->deltaUpperLimits, getPiggyBankLevel());
}

int64_t PiggyBankDataManager::getOneTimeFreeAmountInPiggyBankForCurrentLevel() const {
    return valueAt(config->oneTimeAdditions, getPiggyBankLevel());
}

float PiggyBankDataManager::getContributionFactorForEventAndLevel(ECurrencySource source, int64_t level) const {
    const auto factors = config->contributionFactors.find(source);
    // A source without factors gives 0, so addChipsToPiggyBank saves nothing for it.
    return factors == config->contributionFactors.end() ? 0 : valueAt(factors->second, level);
}

InAppItemV2* PiggyBankDataManager::getInAppItemForCurrentPiggyLevel() const {
    return valueAt(InAppItemsManagerV2::getInstance().getAllItems(EInAppType::PIGGY_BANK), getPiggyBankLevel());
}

void PiggyBankDataManager::addChipsToPiggyBank(ECurrencySource source, int64_t amount) {
    // With a factor of 0.1, an amount of 5000 gives a share of 500. A limit of 300 cuts this to
    // 300. If the bank holds 9900 of 10000, only 100 are added, and it is exactly full.
    const float share = getContributionFactorForEventAndLevel(source, getPiggyBankLevel()) * static_cast<float>(amount);
    const int64_t limit = getDeltaUpperLimit();
    const int64_t saved = getSavedAmountInPiggyBank();
    // Use integers from here on. With floats, a large bank would never become completely full.
    const int64_t wanted = share > static_cast<float>(limit) ? limit : static_cast<int64_t>(share);
    // The difference is negative if the bank holds more than the storage limit, for example after
    // a new configuration lowers it. The check below then leaves the saved amount as it is.
    const int64_t added = std::min(wanted, getMaxStorageForCurrentPiggyLevel() - saved);
    if (added <= 0)
        return;
    setSavedAmountInPiggyBank(saved + added);
    // If there is an event for the animation already, don't add another. Each event is written to the disk, and the
    // lobby plays only one animation.
    if (FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::piggyFillAnimation).empty())
        FutureEventHelper::getInstance().createForPiggyFillAnimation(added);
}

bool PiggyBankDataManager::isPiggyBankFull() const {
    const int64_t storage = getMaxStorageForCurrentPiggyLevel();
    // Without storage limits the maximum is 0. The first condition keeps such a bank from counting
    // as full.
    return storage > 0 && getSavedAmountInPiggyBank() >= storage;
}

void PiggyBankDataManager::updatePiggyBankLevelandCurrencyAfterPurchase() {
    // This object lives until the method returns, so it spans both writes. They belong together:
    // the new level with the old amount would start with the chips of the previous bank.
    const GameUserPreferences::OneWrite together;
    setPiggyBankLevel(getPiggyBankLevel() + 1);
    // The level must be raised first, because the one-time amount is looked up for the current
    // level. With additions of {100, 250}, going from level 0 to 1 stores 250. This overwrites the
    // old amount, so a caller that still needs it must read it beforehand.
    setSavedAmountInPiggyBank(getOneTimeFreeAmountInPiggyBankForCurrentLevel());
}
