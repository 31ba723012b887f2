/*
 * Counts tournament wins as crowns and turns a full set into a trophy, for Sit-and-Go and Chaadar
 * alike. At the end of a tournament, grantGameOverRewards() books XP and points, lets
 * updateProgressOnGameWin() change crowns and trophies, and records the outcome in lastRewards.
 * Crowns are kept in a FutureEvent for a game and trophy, with an expiry time. Trophy counts are
 * kept in the preferences as well as in the player's collectables, and takeCountsFromServer()
 * raises the former to the server's number. checkAndResetSitngoStreakEventProgress() takes the
 * crowns of a streak if a tournament was left unfinished.
 */
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableCount.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// Applies only if no tournament is configured for the trophy.
constexpr int usualWinsForFirstTrophy = 10;
// Each further trophy of a permanent tournament needs this many more wins than the last one, up to the fifth.
constexpr int64_t moreWinsPerTrophy = 4;
constexpr int64_t trophiesThatRaise = 4;

constexpr int64_t xpForFirst = 5;
constexpr int64_t xpForOthers = 2;

// getCollectableProgressFromFutureEvent() treats a negative expiry as one that doesn't pass.
constexpr int64_t never = -1;

// Returns null both if there is no configuration at all and if no tournament in it has this
// trophy.
SitNGoConfigManager::ConfigPtr tournamentOf(int ringId) {
    const auto tournaments = SitNGoConfigManager::getInstance();
    return tournaments ? tournaments->getConfigForCollectableID(ringId) : nullptr;
}

// Returns the event to which the trophy belongs, or null.
std::shared_ptr<SitNGoEventConfig> eventOf(int ringId) {
    const auto event = SitNGoEventDataManager::getInstance().eventConfig;
    const auto tournament = event ? event->getOneSitngoConfig() : nullptr;
    // The check for null comes first, because otherwise an event without a tournament would match
    // a trophy without one. The two are compared as pointers, so both managers must hand out the
    // same object.
    return tournament && tournament == tournamentOf(ringId) ? event : nullptr;
}

// Returns when crowns for this trophy expire: at the end of its event, or `never` if it belongs to none.
int64_t expiryOf(int ringId) {
    const auto event = eventOf(ringId);
    return event ? event->getEndTime() : never;
}

// Crowns from older versions lie under these keys, so the spelling must stay as it is. Unlike the
// key for trophies, it depends on the game.
std::string oldKeyForCrowns(EGameId game, int ringId) {
    return (game == EGameId::CHAADAR ? "CHAADAR_COLLECTABLE_PROGRESS_" : "SITNGO_COLLECTABLE_PROGRESS_") +
           std::to_string(ringId);
}

std::string keyForValidityTime(int ringId) {
    return "SITNGO_CHAADAR_COLLECTABLE_PROGRESS_VALIDITY_TIME_" + std::to_string(ringId);
}

// Removes the player's crowns for this trophy, but doesn't save that. Crowns are stored as a FutureEvent. The
// mini-games store events of the same type, so the game must match, too.
void clearCrowns(EGameId game, int ringId) {
    FutureEventsManager::getInstance().clearFutureEventByFilter(FutureEventTypes::trophyProgress,
                                                                {{FutureEventKeys::COLLECTABLE_ID, ringId}},
                                                                {{FutureEventKeys::GAME_ID, EGameId_toString(game)}});
}

// Removes the player's crowns for this trophy and saves that immediately. If the app was killed before that, the crowns
// would return and could earn another trophy.
void removeCrowns(EGameId game, int ringId) {
    clearCrowns(game, ringId);
    FutureEventsManager::getInstance().saveToFile();
}

ECurrencySource sourceOf(EGameId game, int rank) {
    // Only the first place counts as a win. The second is booked as a loss, too.
    if (game == EGameId::CHAADAR)
        return rank == 1 ? ECurrencySource::CHAADAR_GAME_WIN : ECurrencySource::CHAADAR_GAME_LOOSE;
    return rank == 1 ? ECurrencySource::SIT_N_GO_GAME_WIN : ECurrencySource::SIT_N_GO_GAME_LOOSE;
}

} // namespace

SitNGoAndChaadarCollectableDataManager& SitNGoAndChaadarCollectableDataManager::getInstance() {
    // The lambda runs once, on the first call, so the signal is connected exactly once and only
    // after the manager is fully constructed. Counts from the server that arrive before the first
    // call aren't noticed here.
    static SitNGoAndChaadarCollectableDataManager& instance = []() -> SitNGoAndChaadarCollectableDataManager& {
        static SitNGoAndChaadarCollectableDataManager manager;
        manager.initSignalConnections();
        return manager;
    }();
    return instance;
}

void SitNGoAndChaadarCollectableDataManager::initSignalConnections() {
    countsConnection =
        SignalManager::onUserCollectablesFromServerV2.connect([this](int64_t userId) { takeCountsFromServer(userId); });
}

// Crowns

int64_t SitNGoAndChaadarCollectableDataManager::getCollectableProgress(int ringId) {
    const auto tournament = tournamentOf(ringId);
    // adjustCollectableProgress() uses the tournament without checking it, so an unknown trophy
    // must end here.
    if (!tournament)
        return 0;
    // Old crowns are moved before the count is read, so even a plain query may write to storage.
    adjustCollectableProgress(ringId);
    return getCollectableProgressFromFutureEvent(tournament->gameId, ringId);
}

// Older versions stored crowns in the preferences. Moves them to the FutureEvent in which they are stored now.
void SitNGoAndChaadarCollectableDataManager::adjustCollectableProgress(int ringId) {
    const EGameId game = tournamentOf(ringId)->gameId;
    const int64_t old = getCollectableProgress_storedInPreferences(ringId);
    // Once moved, the old number is 0 and this returns early. If both places hold crowns, the
    // larger number wins: 3 old ones replace 2 in the event, but not 4.
    if (old <= getCollectableProgressFromFutureEvent(game, ringId))
        return;
    // More crowns than the trophy needs can't be genuine progress. If it needs 10, an old 10 is
    // kept and an old 11 becomes 0.
    const int64_t kept = old > getWinsRequiredForNthTrophy(ringId) ? 0 : old;
    // Without this, the old crowns would come back as soon as those in the FutureEvent are
    // removed.
    GameUserPreferences::Inst().setInt64ForKey(oldKeyForCrowns(game, ringId), 0);
    storeCollectableProgressInFutureEvent(game, ringId, kept, expiryOf(ringId));
}

int64_t SitNGoAndChaadarCollectableDataManager::getCollectableProgress_storedInPreferences(int ringId) const {
    const auto tournament = tournamentOf(ringId);
    if (!tournament)
        return 0;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (const auto event = eventOf(ringId)) {
        // A validity time before the start of the current event means that the crowns are from an
        // earlier one, so they don't count. With a start at 800, crowns valid until 500 are
        // ignored. If no time is stored, the crowns count.
        const int64_t validity = preferences.getInt64ForKey(keyForValidityTime(ringId), -1);
        if (validity >= 1 && validity < event->getStartTime())
            return 0;
    }
    return preferences.getInt64ForKey(oldKeyForCrowns(tournament->gameId, ringId), 0);
}

int64_t SitNGoAndChaadarCollectableDataManager::getCollectableProgressFromFutureEvent(EGameId game, int ringId) const {
    const auto records = FutureEventsManager::getInstance().getFutureEventsByFilter(
        FutureEventTypes::trophyProgress, {{FutureEventKeys::COLLECTABLE_ID, ringId}},
        {{FutureEventKeys::GAME_ID, EGameId_toString(game)}});
    if (records.empty())
        return 0;
    // The first record is enough, because storeCollectableProgressInFutureEvent() removes the old
    // one before it adds another.
    const int64_t expiry = records.front()->expiryTime;
    // Crowns count if they don't expire or their time isn't over. The last case is for a
    // tournament that ends after its event did: while grantGameOverRewards() is booking, the
    // crowns of this event still count. Those of an earlier event have another expiry and don't.
    const bool isValid = expiry < 0 || !GameClock::isOver(expiry) || (isBooking && expiry == expiryOf(ringId));
    return isValid ? records.front()->getIntegerFromMap(FutureEventKeys::CROWN_PROGRESS, 0) : 0;
}

void SitNGoAndChaadarCollectableDataManager::storeCollectableProgressInFutureEvent(EGameId game, int ringId,
                                                                                   int64_t crowns, int64_t expiry) {
    if (ringId < 0)
        return;
    // Replaces the record rather than adding a second one, which could leave the old number in
    // front. Clearing doesn't save, so the file is written once, below, when the new record is in
    // place.
    clearCrowns(game, ringId);
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto record = events.createFutureEvent(FutureEventTypes::trophyProgress);
    record->addIntegerToMap(FutureEventKeys::COLLECTABLE_ID, ringId);
    record->addIntegerToMap(FutureEventKeys::CROWN_PROGRESS, crowns);
    record->addStringToMap(FutureEventKeys::GAME_ID, EGameId_toString(game));
    record->expiryTime = expiry;
    events.addFutureEvent(record);
    events.saveToFile();
}

int SitNGoAndChaadarCollectableDataManager::getWinsRequiredFor1stTrophy(int ringId) const {
    const auto tournament = tournamentOf(ringId);
    return tournament ? static_cast<int>(tournament->winsRequiredForFirstTrophy) : usualWinsForFirstTrophy;
}

int SitNGoAndChaadarCollectableDataManager::getWinsRequiredForNthTrophy(int ringId) const {
    const int first = getWinsRequiredFor1stTrophy(ringId);
    const auto tournament = tournamentOf(ringId);
    // Only tournaments with event type 0 get harder with each trophy. Others need the same number
    // of wins every time, and so does a trophy without a tournament.
    if (!tournament || tournament->eventType != 0)
        return first;
    const int64_t won = getNumOfTrophiesWon(UserDetailManager::localUserId(), ringId);
    // With 10 wins for the first trophy, the next ones need 14, 18, 22 and 26. From then on it
    // stays at 26, because at most four trophies are counted.
    return first + static_cast<int>(moreWinsPerTrophy * std::min(won, trophiesThatRaise));
}

bool SitNGoAndChaadarCollectableDataManager::isCollectableProgressComplete(int ringId) {
    // Ids below 1 are no trophies: getCollectableIDForBuyIn(), for one, returns -1 if it finds
    // none.
    return ringId >= 1 && getCollectableProgress(ringId) >= getWinsRequiredForNthTrophy(ringId);
}

void SitNGoAndChaadarCollectableDataManager::incrementCollectableProgress(EGameId game, int ringId, int64_t expiry) {
    // The current number is read before the record is replaced. Crowns that have expired are read
    // as 0, so the new count starts at 1 with the new expiry.
    storeCollectableProgressInFutureEvent(game, ringId, getCollectableProgress(ringId) + 1, expiry);
}

void SitNGoAndChaadarCollectableDataManager::resetCollectableProgress(EGameId game, int ringId) {
    removeCrowns(game, ringId);
}

// Trophies

std::string SitNGoAndChaadarCollectableDataManager::getPrefixForNumTrophyWonKey() const {
    return "SITNGO_TROPHY_WON";
}

// Returns the preference key for the number of these trophies that the player has won. It doesn't depend on the game:
// Sit-and-Go and Chaadar use the same.
std::string SitNGoAndChaadarCollectableDataManager::getKeyForTrophyWon(int ringId) const {
    return getPrefixForNumTrophyWonKey() + "_" + std::to_string(ringId);
}

int64_t SitNGoAndChaadarCollectableDataManager::getNumOfTrophiesWon(int64_t userId, int ringId) const {
    // The count from the preferences goes along, so that collectableCount() has a local number to
    // work with.
    return collectableCount(userId, ringId, getNumOfTrophiesWonFromPreferences(ringId));
}

int SitNGoAndChaadarCollectableDataManager::getNumOfTrophiesWonFromPreferences(int ringId) const {
    return GameUserPreferences::Inst().getIntegerForKey(getKeyForTrophyWon(ringId), 0);
}

void SitNGoAndChaadarCollectableDataManager::setNumOfTrophiesWonInPreferences(int ringId, int count) {
    GameUserPreferences::Inst().setIntegerForKey(getKeyForTrophyWon(ringId), count);
}

void SitNGoAndChaadarCollectableDataManager::addCollectableToUserInventory(int ringId) {
    if (ringId < 1)
        return;
    // Read the count before the trophy is added below, or it could be counted twice.
    const int64_t count = getNumOfTrophiesWon(UserDetailManager::localUserId(), ringId) + 1;
    // Add one instead of setting the count, which isn't known until the server has sent the player's collectables.
    const GameUserPreferences::OneWrite together;
    // The trophy uses up its crowns, so progress towards the next one starts at 0.
    if (const auto tournament = tournamentOf(ringId))
        removeCrowns(tournament->gameId, ringId);
    UserCollectableManagerV2::getInstance().addMyUserCollectable(ringId, true, false);
    setNumOfTrophiesWonInPreferences(ringId, static_cast<int>(count));
}

void SitNGoAndChaadarCollectableDataManager::takeCountsFromServer(int64_t userId) {
    // The signal also comes for other players, but the counts in the preferences are those of the
    // local one.
    if (userId != UserDetailManager::localUserId())
        return;
    const CollectableIDHelper& ids = CollectableIDHelper::getInstance();
    const UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    // Checks the fixed trophies of both games and the event trophies that the player owns. An id
    // that occurs twice does no harm, because the second time its count is no longer greater.
    std::vector<int> rings = ids.sitNGoTrophyIds;
    rings.insert(rings.end(), ids.chaadarTrophyIds.begin(), ids.chaadarTrophyIds.end());
    for (const auto& owned : collectables.getUserCollectablesOfType(userId, ECollectableTypeV2::SITNGO_EVENT_RING))
        rings.push_back(owned->collectableId);
    // Counts are only raised. With 5 stored, a 7 from the server is taken, but a 4 is ignored, so
    // a trophy that the server doesn't know yet isn't lost.
    for (const int ring : rings)
        if (const auto owned = collectables.getUserCollectableById(userId, ring);
            owned && owned->count > getNumOfTrophiesWonFromPreferences(ring))
            setNumOfTrophiesWonInPreferences(ring, static_cast<int>(owned->count));
}

int SitNGoAndChaadarCollectableDataManager::getCollectableIDForBuyIn(EGameId game, int64_t buyIn) const {
    const auto tournaments = SitNGoConfigManager::getInstance();
    const auto tournament = tournaments ? tournaments->getConfigForBuyIn(game, buyIn) : nullptr;
    // The result -1 means that no tournament has this buy-in. The methods that award trophies
    // ignore it.
    return tournament ? tournament->collectableID : -1;
}

int SitNGoAndChaadarCollectableDataManager::getCollectableIDForTileIndex(EGameId game, int index) const {
    const CollectableIDHelper& ids = CollectableIDHelper::getInstance();
    return game == EGameId::CHAADAR ? ids.getChaadarTrophyIDForIndex(index) : ids.getSitNGoTrophyIDForIndex(index);
}

// The end of a tournament

void SitNGoAndChaadarCollectableDataManager::grantGameOverRewards(EGameId game, int64_t buyIn, int rank,
                                                                  int64_t chipsWon) {
    const auto tournaments = SitNGoConfigManager::getInstance();
    // Clear the last result first, so that a return without a tournament doesn't leave the rewards
    // of the previous game behind.
    lastRewards = {};
    lastRewards.tournament = tournaments ? tournaments->currentConfig : nullptr;
    if (!lastRewards.tournament)
        return;
    // Keeps the crowns of an event valid that ended while the tournament was still running. It
    // must stay set until the last count is read below, and there must be no return in between.
    isBooking = true;
    const int ring = lastRewards.tournament->collectableID;
    const int64_t player = UserDetailManager::localUserId();
    // Trophies, crowns and required wins are noted before updateProgressOnGameWin() changes them,
    // so that the outcome can be compared with the state before the game.
    const int64_t trophies = getNumOfTrophiesWon(player, ring);
    lastRewards.crownsBefore = getCollectableProgress(ring);
    lastRewards.winsRequired = getWinsRequiredForCollectable(ring);

    const ECurrencySource source = sourceOf(game, rank);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.changeUserBalance(ECurrency::XP, rank == 1 ? xpForFirst : xpForOthers, source);
    // Only a win in Sit-and-Go brings battle pass points. Chaadar and lower ranks add none.
    if (game == EGameId::SITNGO && rank == 1)
        lastRewards.battlePassPoints = BattlePassDataManager::getInstance().getBppRewardForSitngoBuyIn(buyIn);
    if (lastRewards.battlePassPoints > 0)
        wallet.changeUserBalance(ECurrency::BATTLE_PASS_POINTS, lastRewards.battlePassPoints, source);
    // Depends on the chips and not on the rank, so a lower place that won chips brings fame
    // points, too.
    if (chipsWon > 0)
        lastRewards.famePoints =
            FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::SIT_N_GO_GAME_WIN, chipsWon);

    updateProgressOnGameWin(ring, rank);
    // The tournament has ended properly, so its record must go. Otherwise
    // checkAndResetSitngoStreakEventProgress() could take it for an abandoned one and remove the
    // crowns.
    removeNotifRelatedToInCompleteStreakRelatedGame(ring);
    lastRewards.crownsAfter = getCollectableProgress(ring);
    // The crowns alone don't tell what happened, because both a trophy and a lost streak set them
    // to 0. With 10 wins required, a win takes 9 crowns to 0 and adds a trophy; a lost streak does
    // the same without one.
    lastRewards.hasWonTrophy = getNumOfTrophiesWon(player, ring) > trophies;
    isBooking = false;
}

void SitNGoAndChaadarCollectableDataManager::updateProgressOnGameWin(int ringId, int rank) {
    const auto tournament = tournamentOf(ringId);
    if (ringId < 1 || !tournament)
        return;
    // With 9 crowns of 10, a win gives 9 + 1 = 10 and so the trophy; the tenth crown itself isn't
    // stored. With 8 crowns, the win stores 9.
    if (rank == 1) {
        // The last crown earns the trophy immediately.
        if (getCollectableProgress(ringId) + 1 >= getWinsRequiredForNthTrophy(ringId))
            addCollectableToUserInventory(ringId);
        else
            incrementCollectableProgress(tournament->gameId, ringId, expiryOf(ringId));
    } else if (rank >= 3 && tournament->eventType == SitNGoConfig::streakEvent) {
        // In a streak event, the third place or a worse one costs all crowns. The second place
        // neither adds nor removes any, and in other tournaments a bad rank costs nothing.
        removeCrowns(tournament->gameId, ringId);
    }
}

void SitNGoAndChaadarCollectableDataManager::removeNotifRelatedToInCompleteStreakRelatedGame(int ringId) {
    const auto tournament = tournamentOf(ringId);
    if (!tournament || tournament->eventType != SitNGoConfig::streakEvent)
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // The records are found by the trophy alone, whatever their game.
    events.clearFutureEventByFilter(FutureEventTypes::unfinishedSitNGo, {{FutureEventKeys::COLLECTABLE_ID, ringId}},
                                    {});
    events.saveToFile();
}

// Returns true if a streak was lost because its tournament was left unfinished. It handles one
// record per call, so further ones wait for the next call.
bool SitNGoAndChaadarCollectableDataManager::checkAndResetSitngoStreakEventProgress() {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (const auto& left : events.getFutureEventsByType(FutureEventTypes::unfinishedSitNGo)) {
        const int ring = static_cast<int>(left->getIntegerFromMap(FutureEventKeys::COLLECTABLE_ID, -1));
        const auto tournament = tournamentOf(ring);
        // Only unfinished tournaments of a streak event whose time isn't over cost crowns. Other
        // records are passed over and stay stored.
        if (!tournament || tournament->eventType != SitNGoConfig::streakEvent || GameClock::isOver(left->expiryTime))
            continue;
        // This removal isn't saved here. removeCrowns() saves the file right after it, so the
        // record and the crowns disappear together and the same tournament can't be punished
        // twice.
        events.clearFutureEventByID(left->futureEventID);
        removeCrowns(tournament->gameId, ring);
        return true;
    }
    return false;
}
