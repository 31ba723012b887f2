#include "Classes/meta_game/MetaGameSystemManager.h"

#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"
#include "Classes/store/PurchaseHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableCount.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/ZvRange.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/core/Core.h"

namespace {

constexpr ECDNConfigType configType = ECDNConfigType::META_GAME_SYSTEM_CONFIG;

// Preference that records the key with which the running game was paid. Its value is the trophy id of the key's event,
// noKey or nextKeyIsSpent.
constexpr const char* keyInPlayKey = "META_GAME_KEY_IN_PLAY";
constexpr int64_t noKey = 0;
// No game is running, and the last game's key was returned because the app was killed. If the app is killed again
// during the next game, that key is lost. Otherwise players could undo every bad game by killing the app.
constexpr int64_t nextKeyIsSpent = -1;

FutureEventsManager& records() {
    return FutureEventsManager::getInstance();
}

// Returns the trophy's records in the order in which they are stored. Earlier versions of the app read only the first.
FutureEvent::Events storedRecords(int32_t type, int32_t collectableId) {
    return records().getFutureEventsByFilter(type, {{FutureEventKeys::COLLECTABLE_ID, collectableId}}, {});
}

// Returns the trophy's records that haven't expired, sorted by their expiry. Each event has a record of its own, which
// expires at its end. If the clock was ahead, there are also records for later events.
FutureEvent::Events recordsOf(int32_t type, int32_t collectableId) {
    auto found = storedRecords(type, collectableId);
    std::erase_if(found, [](const auto& record) { return GameClock::isSurelyOver(record->expiryTime); });
    std::ranges::sort(found, {}, [](const auto& record) { return record->expiryTime; });
    return found;
}

// Returns the amount that is stored under `key` for the event that ends then.
int64_t storedAmount(int32_t type, int32_t collectableId, const char* key, int64_t expirySeconds) {
    const auto found = recordsOf(type, collectableId);
    const bool hasRecord = !found.empty() && found.front()->expiryTime <= expirySeconds;
    return hasRecord ? found.front()->getIntegerFromMap(key, 0) : 0;
}

// Stores the amount for the event that ends then, in the first record. Keeps the records for other events.
void replaceAmount(int32_t type, int32_t collectableId, const char* key, int64_t amount, int64_t expirySeconds) {
    for (const auto& old : recordsOf(type, collectableId))
        if (old->expiryTime <= expirySeconds)
            records().clearFutureEventByID(old->futureEventID);
    const auto record = records().createFutureEvent(type);
    record->addIntegerToMap(FutureEventKeys::COLLECTABLE_ID, collectableId);
    record->addIntegerToMap(key, amount);
    record->expiryTime = expirySeconds;
    records().addFutureEvent(record);
    std::swap(*record, *storedRecords(type, collectableId).front());
    // The cleanup in the background isn't saved if the app ends there, so each event would leave records forever.
    records().cleanupExpiredFutureEvents(type);
    records().saveToFile();
}

} // namespace

MetaGameSystemManager& MetaGameSystemManager::getInstance() {
    static MetaGameSystemManager instance;
    return instance;
}

MetaGameSystemManager::MetaGameSystemManager() {
    initSignalConnections();
}

void MetaGameSystemManager::initSignalConnections() {
    dataConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == static_cast<int64_t>(configType))
            parseCDNConfigJsonFile();
    });
    parseConnection = SignalManager::onParsingCDNConfigJsonFile.connect(
        [this](int type, bool success, const std::shared_ptr<GenericFeatureConfig>& parsed) {
            if (type == static_cast<int>(configType) && success && parsed)
                downloadTrophyImage();
        });
    purchaseConnection =
        SignalManager::onPurchaseSuccess.connect([this](const std::string& product) { onPurchase(product); });
    // Wait for the configuration and the server's time before granting a purchase. They determine what it contains, and
    // which event it's for.
    PurchaseHelper::askBeforeGrant(EInAppType::META_GAME_KEY_PURCHASE, [this](const std::string& product) {
        return GameClock::isServerTimeKnown() && config && getPaidOffer(product);
    });
    collectablesConnection = SignalManager::onUserCollectablesFromServerV2.connect(
        [this](int64_t userId) { takeTrophiesFromServer(userId); });
}

void MetaGameSystemManager::parseCDNConfigJsonFile() {
    const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(configType, ""));
    if (!text.empty()) {
        rapidjson::Document document;
        document.Parse(text);
        if (const auto parsed = MetaGameSystemConfig::createFromJsonObject(document, prizeValidator))
            config = parsed;
    }
    // Add free and other pending keys even if the configuration hasn't changed. The last time, the server's time may
    // have been unknown, and no keys are added without it.
    if (config)
        engine::onMainThread([this] {
            for (const int32_t type : {FutureEventTypes::miniGameKeys, FutureEventTypes::miniGameKeyProgress,
                                       FutureEventTypes::trophyProgress})
                records().followEnd(type, {{FutureEventKeys::COLLECTABLE_ID, config->collectableID}},
                                    config->getStartTime(), config->getEndTime());
            addFreeKeysAtStart();
            addWaitingKeys();
            returnKeyOfKilledGame();
            SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), true, config);
        });
}

bool MetaGameSystemManager::sanityCheck() const {
    return config && GameClock::isServerTimeKnown() && config->allConditionsSatisfied();
}

bool MetaGameSystemManager::isAActiveMiniGameConfig(EGameId game) const {
    return sanityCheck() && config->activeGameId == game;
}

std::shared_ptr<MatchCardsMiniGameConfig> MetaGameSystemManager::getMatchCardsMiniGameConfig() const {
    return config ? std::dynamic_pointer_cast<MatchCardsMiniGameConfig>(
                        config->getMiniGameConfig(EGameId::matchCardsMiniGame))
                  : nullptr;
}

std::shared_ptr<BestFiveCardsMiniGameConfig> MetaGameSystemManager::getBestFiveCardsMiniGameConfig() const {
    return config ? std::dynamic_pointer_cast<BestFiveCardsMiniGameConfig>(
                        config->getMiniGameConfig(EGameId::bestFiveCardsMiniGame))
                  : nullptr;
}

std::shared_ptr<PokerBlitzMiniGameConfig> MetaGameSystemManager::getPokerBlitzMiniGameConfig() const {
    return config ? std::dynamic_pointer_cast<PokerBlitzMiniGameConfig>(config->getMiniGameConfig(EGameId::pokerBlitz))
                  : nullptr;
}

bool MetaGameSystemManager::canPlayActiveGame() const {
    if (!sanityCheck())
        return false;
    switch (config->activeGameId) {
    case EGameId::pokerBlitz:
        return getPokerBlitzMiniGameConfig() != nullptr;
    case EGameId::matchCardsMiniGame: {
        const auto game = getMatchCardsMiniGameConfig();
        return game && game->isPlayable();
    }
    case EGameId::bestFiveCardsMiniGame:
        return getBestFiveCardsMiniGameConfig() != nullptr;
    default:
        return false;
    }
}

// Keys

int64_t MetaGameSystemManager::getNumOfUserKeys() const {
    int64_t keys = 0;
    if (sanityCheck())
        for (const auto& record : recordsOf(FutureEventTypes::miniGameKeys, config->collectableID))
            keys += getUsableKeys(*record, config->getEndTime());
    return keys;
}

int64_t MetaGameSystemManager::getUsableKeys(const FutureEvent& record, int64_t eventEnd) const {
    const int64_t keys = record.getIntegerFromMap(FutureEventKeys::MINI_GAME_KEYS, 0);
    const bool isLater = record.expiryTime > eventEnd;
    return isLater && config ? std::max<int64_t>(keys - config->numOfFreeKeys, 0) : keys;
}

void MetaGameSystemManager::addOrDeductUserKeys(int32_t collectableId, int64_t change, int64_t expirySeconds) {
    if (collectableId < 0)
        return;
    // Don't use getNumOfUserKeys(). It returns 0 while the event isn't running, but the player still owns the keys.
    int64_t keys = change;
    for (const auto& record : recordsOf(FutureEventTypes::miniGameKeys, collectableId)) {
        const int64_t usable = getUsableKeys(*record, expirySeconds);
        // Take a later event's keys only if there are no others.
        const bool isLater = record->expiryTime > expirySeconds;
        const int64_t taken = isLater ? std::clamp<int64_t>(-keys, 0, usable) : usable;
        record->addIntegerToMap(FutureEventKeys::MINI_GAME_KEYS,
                                record->getIntegerFromMap(FutureEventKeys::MINI_GAME_KEYS, 0) - taken);
        keys += taken;
    }
    replaceAmount(FutureEventTypes::miniGameKeys, collectableId, FutureEventKeys::MINI_GAME_KEYS,
                  std::max<int64_t>(keys, 0), expirySeconds);
}

void MetaGameSystemManager::addFreeKeysAtStart() {
    if (!sanityCheck())
        return;
    // Players who have deleted their data get no free keys for an event that started before that. They may have had
    // them already.
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t firstLaunch = preferences.getFirstLaunchServerTimeStamp();
    if (preferences.didClearData() && (firstLaunch == -1 || config->getStartTime() < firstLaunch))
        return;
    // A player with a record of keys already got the free ones. The record still exists when all keys are spent.
    constexpr int32_t type = FutureEventTypes::miniGameKeys;
    const auto keys = recordsOf(type, config->collectableID);
    const bool hasRecord = !keys.empty() && keys.front()->expiryTime <= config->getEndTime();
    // If the clock was ahead, another record can be the first one. A change of 0 corrects that.
    if (!hasRecord || keys.front() != storedRecords(type, config->collectableID).front())
        addOrDeductUserKeys(config->collectableID, hasRecord ? 0 : std::max<int64_t>(config->numOfFreeKeys, 0),
                            config->getEndTime());
}

void MetaGameSystemManager::takeKeyForGame() {
    returnKeyOfKilledGame();
    if (getNumOfUserKeys() < 1)
        return;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const GameUserPreferences::OneWrite together;
    addOrDeductUserKeys(config->collectableID, -1, config->getEndTime());
    const bool isSpent = preferences.getInt64ForKey(keyInPlayKey, noKey) == nextKeyIsSpent;
    preferences.setInt64ForKey(keyInPlayKey, isSpent ? noKey : config->collectableID);
}

void MetaGameSystemManager::spendKey() {
    if (GameUserPreferences::Inst().getInt64ForKey(keyInPlayKey, noKey) > noKey)
        GameUserPreferences::Inst().setInt64ForKey(keyInPlayKey, noKey);
}

void MetaGameSystemManager::returnKey() {
    addKeyInPlay(noKey);
}

void MetaGameSystemManager::returnKeyOfKilledGame() {
    if (sanityCheck() && !std::exchange(isKilledGameSettled, true))
        addKeyInPlay(nextKeyIsSpent);
}

void MetaGameSystemManager::addKeyInPlay(int64_t stateAfter) {
    const int64_t trophy = GameUserPreferences::Inst().getInt64ForKey(keyInPlayKey, noKey);
    if (trophy <= noKey || !config)
        return;
    const GameUserPreferences::OneWrite together;
    GameUserPreferences::Inst().setInt64ForKey(keyInPlayKey, stateAfter);
    // Keys expire with their event.
    if (trophy == config->collectableID)
        addOrDeductUserKeys(config->collectableID, 1, config->getEndTime());
}

int64_t MetaGameSystemManager::getSingleKeyUserProgress() const {
    return sanityCheck() ? storedAmount(FutureEventTypes::miniGameKeyProgress, config->collectableID,
                                        FutureEventKeys::MINI_GAME_KEY_PROGRESS, config->getEndTime())
                         : 0;
}

int64_t MetaGameSystemManager::getPointsRequiredForSingleKey() const {
    return sanityCheck() ? config->pointsRequiredForOneKey : 0;
}

void MetaGameSystemManager::increseSingleKeyProgressOnWinning(ECurrencySource source, int64_t chips) {
    const int64_t points = getKeyPointsFromKeyPointsTable(source, chips);
    if (points > 0 && config->collectableID != -1 && !GameClock::isOver(config->getEndTime()))
        increaseSingleKeyProgress(config->collectableID, points, config->getEndTime());
}

int64_t MetaGameSystemManager::getKeyPointsFromKeyPointsTable(ECurrencySource source, int64_t chips) const {
    if (!sanityCheck())
        return 0;
    const ZvRange* row = nullptr;
    // If ranges overlap, the last one counts.
    for (const auto& range : config->keyProgressPointsRanges) {
        if (range->rangeStart <= chips && (range->rangeEnd == -1 || range->rangeEnd > chips))
            row = range.get();
    }
    if (!row)
        return 0;
    switch (source) {
    case ECurrencySource::POKER_POT_WIN:
        return row->n1;
    case ECurrencySource::BLACKJACK_HAND:
        return row->n2;
    case ECurrencySource::SIT_N_GO_GAME_WIN:
        return row->n3;
    case ECurrencySource::CHAADAR_GAME_WIN:
        return row->n4;
    case ECurrencySource::SAGAMAP_POT_WIN:
        return row->n5;
    default:
        return 0;
    }
}

void MetaGameSystemManager::increaseSingleKeyProgress(int32_t collectableId, int64_t points, int64_t expirySeconds) {
    if (!config)
        return;
    const int64_t perKey = config->pointsRequiredForOneKey;
    const int64_t before = getSingleKeyUserProgress();
    // Emit this before the keys are added, because listeners display the old number first.
    SignalManager::onSingleKeyProgress(before, points, perKey);

    const GameUserPreferences::OneWrite together;
    int64_t total = before + points;
    if (perKey >= 1 && total >= perKey) {
        addOrDeductUserKeys(collectableId, total / perKey, expirySeconds);
        total %= perKey;
    }
    replaceAmount(FutureEventTypes::miniGameKeyProgress, collectableId, FutureEventKeys::MINI_GAME_KEY_PROGRESS, total,
                  expirySeconds);
}

// Trophies

int64_t MetaGameSystemManager::getTrophyPointsRequiredForTrophy(int32_t collectableId) const {
    return sanityCheck() && config->collectableID == collectableId ? config->trophyPointsForTrophy : 0;
}

int64_t MetaGameSystemManager::getUserProgressForTrophy(int32_t collectableId) const {
    return config ? storedAmount(FutureEventTypes::trophyProgress, collectableId, FutureEventKeys::CROWN_PROGRESS,
                                 config->getEndTime())
                  : 0;
}

void MetaGameSystemManager::increaseUserProgressForTrophy(int64_t points) {
    if (points <= 0 || !sanityCheck() || config->collectableID < 0)
        return;
    const GameUserPreferences::OneWrite together;
    const int32_t trophy = config->collectableID;
    int64_t total = getUserProgressForTrophy(trophy) + points;
    if (total >= config->trophyPointsForTrophy) {
        incrementNumOfTrophiesWon(trophy);
        // Add one instead of setting the total, which is unknown until the server has sent the list.
        UserCollectableManagerV2::getInstance().addMyUserCollectable(trophy, true, false);
        total = 0;
    }
    // Replace only this trophy's record, because the trophies of tournaments use the same record type.
    replaceAmount(FutureEventTypes::trophyProgress, trophy, FutureEventKeys::CROWN_PROGRESS, total,
                  config->getEndTime());
}

TrophyPoints MetaGameSystemManager::creditGame(int64_t points, const GenericPrize::Prizes& prizes,
                                               ECurrencySource source) {
    const GameUserPreferences::OneWrite together;
    TrophyPoints result;
    if (config)
        result = {getUserProgressForTrophy(config->collectableID), points, config->trophyPointsForTrophy,
                  config->getEndTime()};
    spendKey();
    increaseUserProgressForTrophy(points);
    GenericPrizeClaimHelper::claimPrizeMultiple(prizes, source);
    return result;
}

int64_t MetaGameSystemManager::getNumOfTrophiesWon(int64_t userId, int32_t collectableId) const {
    return collectableCount(userId, collectableId, getNumOfTrophiesWonFromPreferences(collectableId));
}

int64_t MetaGameSystemManager::getNumOfTrophiesWonFromPreferences(int32_t collectableId) const {
    return GameUserPreferences::Inst().getInt64ForKey(getPreferenceKeyForTrophyWon(collectableId), 0);
}

void MetaGameSystemManager::setNumOfTrophiesWonInPreferences(int32_t collectableId, int64_t count) {
    GameUserPreferences::Inst().setInt64ForKey(getPreferenceKeyForTrophyWon(collectableId), count);
}

void MetaGameSystemManager::incrementNumOfTrophiesWon(int32_t collectableId) {
    setNumOfTrophiesWonInPreferences(collectableId, getNumOfTrophiesWonFromPreferences(collectableId) + 1);
}

std::string MetaGameSystemManager::getPreferenceKeyForTrophyWon(int32_t collectableId) {
    return "trophy_" + std::to_string(collectableId);
}

void MetaGameSystemManager::takeTrophiesFromServer(int64_t userId) {
    if (userId != UserDetailManager::localUserId())
        return;
    for (const auto& trophy : UserCollectableManagerV2::getInstance().getUserCollectablesOfType(
             userId, ECollectableTypeV2::MINI_GAME_EVENT_TROPHIES)) {
        if (trophy->count > getNumOfTrophiesWonFromPreferences(trophy->collectableId))
            setNumOfTrophiesWonInPreferences(trophy->collectableId, trophy->count);
    }
}

// What the player has seen

bool MetaGameSystemManager::isNewInEvent(int32_t seenType) const {
    const auto seen = records().getFutureEventsByType(seenType);
    return seen.empty() || GameClock::isSurelyOver(seen.front()->expiryTime);
}

void MetaGameSystemManager::markSeenInEvent(int32_t seenType) {
    if (!config)
        return;
    const auto seen = records().getFutureEventsByType(seenType);
    if (!seen.empty() && seen.front()->expiryTime >= config->getEndTime())
        return;
    records().clearAllFutureEventsByType(seenType);
    const auto record = records().createFutureEvent(seenType);
    record->expiryTime = config->getEndTime();
    records().addFutureEvent(record);
    records().saveToFile();
}
