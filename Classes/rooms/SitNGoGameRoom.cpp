/*
 * Runs one tournament from the empty table to the end. periodicCheck() drives the start: the phase
 * goes from created through filling and locked to betweenHands, and the base class handles the
 * phases after that. While the room fills, lockWhenFull() decides when to try lock(). Once
 * `locked` is set, it stays set: from then on, a player who leaves can get a final place, and the
 * game can end when fewer than two hands remain.
 */
#include "Classes/rooms/SitNGoGameRoom.h"

#include "Classes/cards/TableTime.h"
#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/SitNGoConfig.h"
#include "Classes/rooms/SitNGoGameState.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"

namespace {

// How long the phases last, in milliseconds.
constexpr double beforeFilling = 100;
constexpr double beforeLocking = 300;
constexpr int64_t beforeLockingWithBots = 3000;
constexpr double beforeFirstHand = 500;

} // namespace

// `tournament` must not be null. The base class is initialised before the members, so its
// arguments can still read the pointer that is moved afterwards.
SitNGoGameRoom::SitNGoGameRoom(int32_t roomId, bool joinExistingRoom, const ServerConfig& serverConfig,
                               std::shared_ptr<SitNGoConfig> tournament, EGameVariation variation)
    : PokerGameRoom(roomId, joinExistingRoom, tournament->buyInAmount, tournament->buyInAmount, serverConfig,
                    variation),
      tournamentConfig(std::move(tournament)), lastBotAddTime(tableMillis()) {
    gameId = EGameId::SITNGO;
}

bool SitNGoGameRoom::addPlayer(const std::shared_ptr<ClientInfo>& client) {
    client->money = tournamentConfig->startingChips;
    lastBotAddTime = tableMillis();
    return PokerGameRoom::addPlayer(client);
}

std::shared_ptr<Bot> SitNGoGameRoom::createNewBot(int64_t botId, int64_t userId, const std::string& name) {
    lastBotAddTime = tableMillis();
    const auto bot = std::make_shared<PokerBot>(botId, userId, name, "", tournamentConfig->startingChips);
    bot->setAggressionAndIQ(false, false, -1, botsJoinedCount);
    return bot;
}

bool SitNGoGameRoom::shouldAddBot() {
    return isTournamentBotDue(lastBotAddTime, PokerPhase::filling);
}

void SitNGoGameRoom::createGameStateOnGameStart() {
    installGameState(std::make_shared<SitNGoGameState>(config.max_players_in_room, tournamentConfig->getSmallBlind(0),
                                                       minBuyIn, config.bet_timout));
}

bool SitNGoGameRoom::periodicCheck() {
    if (!gameState)
        return false;
    const double passed = elapsed();
    switch (gameState->phase) {
    case PokerPhase::created:
        if (passed <= beforeFilling)
            return false;
        addRemoveHandsOnStart();
        gameState->phase = PokerPhase::filling;
        return true;
    case PokerPhase::filling:
        return passed > beforeLocking && lockWhenFull();
    case PokerPhase::locked:
        // Return false although the phase changes, since it's enough if clients get the new phase with the next
        // broadcast.
        if (passed > beforeFirstHand) {
            gameState->phase = PokerPhase::betweenHands;
            stamp();
        }
        return false;
    default:
        return PokerGameRoom::periodicCheck();
    }
}

bool SitNGoGameRoom::lockWhenFull() {
    // Count before addRemoveHandsOnStart(), since the comparison below needs the old number.
    const int seated = gameState->getNumberOfPlayerHands();
    addRemoveHandsOnStart();
    // Return true if somebody has sat down, so that everybody sees them.
    if (!isFull(true, true, true))
        return gameState->getNumberOfPlayerHands() != seated;
    // Without bots there is nobody to replace, so the room needn't stay open. With bots, the first
    // check that finds it full restarts the clock, and a later one tries to lock it after more
    // than 3000 ms.
    if (isLockOverdue() || bots.empty())
        return lock();
    if (!fullWithBotsSeen) {
        fullWithBotsSeen = true;
        stamp();
        return true;
    }
    return elapsed() > beforeLockingWithBots && lock();
}

bool SitNGoGameRoom::lock() {
    if (takeOutWhoseLineIsLost()) {
        // Seats are free again, so the wait with bots must start anew when the table is next full.
        fullWithBotsSeen = false;
        return true;
    }
    // A silent player only delays the lock: the phase stays at filling, and a later
    // periodicCheck() tries again. Once the lock is overdue, nobody is waited for.
    if (!isLockOverdue() &&
        isSomebodySilent(bots.empty() ? lastBotAddTime : lastStateChangeTime + beforeLockingWithBots))
        return false;
    gameState->phase = PokerPhase::locked;
    locked = true;
    stamp();
    return true;
}

void SitNGoGameRoom::incrementMinBetOnRoundFinish() {
    gameState->smallBlindOrBoot = tournamentConfig->getSmallBlind(roundCounter);
}

void SitNGoGameRoom::setRoomRankingsAtRoundEnd() {
    if (!gameState)
        return;
    std::map<int64_t, int32_t> ranks;
    int32_t rank = 0;

    auto hands = gameState->getPlayerHandList();
    const auto chips = [](const auto& hand) { return std::pair(hand->balance, hand->balanceAtRoundStart); };
    std::ranges::stable_sort(hands, std::ranges::greater(), chips);
    for (size_t i = 0; i < hands.size(); ++i) {
        // Players without chips who began the round with equal amounts share a rank. Balances now
        // and at the start of (900, 400), (0, 250) and (0, 250) give the ranks 1, 2 and 2. Players
        // who still have chips never share one, even if they have equally many.
        const bool outTogether = i > 0 && hands[i]->balance == 0 && chips(hands[i]) == chips(hands[i - 1]);
        if (!outTogether)
            ++rank;
        ranks[hands[i]->id] = rank;
    }
    setRanks(std::move(ranks));
}

void SitNGoGameRoom::doCleanUpAndRemoveHand(int64_t participantId) {
    // Don't wait for the next ranking: the place of a player who leaves depends on who is still in the game now.
    if (const int32_t place = locked ? CertainShare::getPlaceOnLeaving(*gameState, participantId) : 0; place > 0) {
        roomStats->rankTable[participantId] = place;
        roomStats->onPlacesFinal(*this, {participantId});
    }
    // This comes last, because the place must be worked out while the player's hand is still at
    // the table.
    PokerGameRoom::doCleanUpAndRemoveHand(participantId);
}

bool SitNGoGameRoom::isPlaceFinal(int64_t participantId) {
    if (gameOver || !locked)
        return gameOver;
    const auto own = gameState->getHandById(participantId);
    if (!own)
        return isClientInBankruptList(participantId);
    const auto hands = gameState->getPlayerHandList();
    const auto withChips = std::ranges::count_if(hands, [](const auto& hand) { return hand->balance > 0; });
    // During a hand, a balance of 0 may just mean that the player is all-in, so it counts only in
    // the result phase. If a single player has chips left, that place is final too.
    return gameState->phase == PokerPhase::result && (own->balance == 0 || withChips == 1);
}

int32_t SitNGoGameRoom::getTournamentRoomRank(int64_t participantId) const {
    return roomStats->getRankForSID(participantId);
}

int64_t SitNGoGameRoom::getPrizeAmount(int64_t participantId) {
    return getShareOfPrizes(participantId, [this](int32_t place) { return tournamentConfig->getPrize(place); });
}

int32_t SitNGoGameRoom::getRewardPoints(int32_t rank) const {
    const auto index = static_cast<size_t>(rank) - 1;
    return index < tournamentConfig->rewardPoints.size() ? tournamentConfig->rewardPoints[index] : -1;
}

// Before the lock, fewer than two hands just mean that the table is still filling.
bool SitNGoGameRoom::canDeclareGameOver() {
    return locked && gameState->getNumberOfPlayerHands() < 2;
}

void SitNGoGameRoom::beforeDestroy() {
    // All players have left and were told their places. Ranking them again could change those.
    roomStats->onGameOver(*this, gameState);
}
