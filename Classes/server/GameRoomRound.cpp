// The parts of GameRoom that start a round and manage the chips.

#include "Classes/cards/TableTime.h"
#include "Classes/server/GameRoom.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/Bot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>

namespace {

// A bot leaves if it has more than this many times the largest buy-in.
constexpr int64_t maxBotBuyIns = 4;
// At tables with stakes below highStakes, nobody can own more than impossibleMoney honestly, unless the largest buy-in
// is that high. Players who do are treated as if they had no chips.
constexpr int64_t highStakes = 1000000000;
constexpr int64_t impossibleMoney = 10000000000000;

// Returns whether a player has lost the connection, but may still return.
bool mayReturn(const ClientInfo& client) {
    // A client without a socket object, or one whose allowReconnect is off, counts as gone for
    // good.
    return client.socket && !client.socket->isConnected && client.allowReconnect;
}

} // namespace

// Every id in players must have a client here, since the client's money becomes the balance of the
// new hand. All hands, including the dealer's, are added before positions are set and the hands
// are sorted.
void GameRoom::startGame() {
    createGameStateOnGameStart();
    gameState->addHand(VADHandClass::dealerId, false);
    initializeDeck();
    for (const int64_t playerId : players)
        gameState->addHand(playerId, false)->balance = getClientOfId(playerId)->money;
    for (const auto& bot : bots)
        gameState->addHand(bot->botId, true)->balance = bot->buyIn;
    setPositionIndexes();
    gameState->sortWithTableIdx();
    gameState->rotateTurn(false);
    lastStateChangeTime = tableMillis();
    turnStartTime = lastStateChangeTime;
}

// Hands that leave go first, because this frees seats for those who wait. Hands are given only
// after the lists of players are up to date, and the positions and sorting come last, so that they
// cover the newcomers.
void GameRoom::addRemoveHandsOnStart() {
    // The exchange empties leavingBots before the first removal, so each bot is removed once and
    // the list starts the round empty.
    for (const int64_t botId : std::exchange(leavingBots, {}))
        removePlayerAndHand(botId);
    removeHandsThatLeave();
    if (shouldRemoveBotPreemptively()) {
        ServerLog::log(LOGLEVEL::INFO, "removing bot pre-emptively. num-participants:" +
                                           std::to_string(getTotalParticipants(true, true, true)) +
                                           ", num-bots:" + std::to_string(bots.size()));
        removeOneBotAndItsHand();
    }
    // Players who have bought in again come before waiting players, so they have first claim on a
    // free seat.
    seatBankruptClients();
    seatWaitingPlayers();
    giveHandsToPlayers();
    giveHandsToBots();
    setPositionIndexes();
    gameState->sortWithTableIdx();
}

// Takes away the hands of broke participants and of bots that have won too much. Players move to
// bankruptPlayers and may come back through seatBankruptClients, while bots aren't put on that
// list.
void GameRoom::removeHandsThatLeave() {
    for (const auto& hand : gameState->getHands()) {
        if (hand->id < 1)
            continue;
        const bool isBroke = hand->balance <= getBankruptcyAmount();
        // This means balance > maxBotBuyIns * maxBuyIn, but can't overflow. If maxBuyIn is 1000, a
        // bot with 4000 stays, since 3999 / 4 is 999, and a bot with 4001 leaves, since 4000 / 4
        // is 1000.
        const bool isRichBot =
            hand->isBot && canRemoveHighMoneyBots() && (hand->balance - 1) / maxBotBuyIns >= gameState->maxBuyIn;
        if (!isBroke && !isRichBot)
            continue;
        removePlayerAndHand(hand->id);
        if (!hand->isBot) {
            bankruptPlayers.push_back(hand->id);
            // The seat is remembered so that giveHandsToPlayers can offer it again after a new
            // buy-in.
            seatsOfBroke[hand->id] = hand->tableIndex;
            if (const auto client = getClientOfId(hand->id))
                client->bankruptSince = tableMillis();
            bankruptcyNoticePending = true;
        }
    }
}

// Seats players between rounds without removing hands, adding bots or admitting those in
// waitingPlayers.
void GameRoom::seatWhoBoughtIn() {
    seatBankruptClients();
    giveHandsToPlayers();
    setPositionIndexes();
    gameState->sortWithTableIdx();
}

// An id without a client, or a client without a socket, counts as present. In tournaments nobody
// is away, so letAwaySitOut lets everyone play.
bool GameRoom::isAway(int64_t participantId) {
    const auto client = getClientOfId(participantId);
    return client && client->socket && !client->socket->isConnected && !isTournamentMode();
}

// Returns how many hands still play. The first bet state of every listed hand is overwritten, so
// this must run before any bets of the round are recorded there.
int GameRoom::letAwaySitOut(ActionType folded) {
    int playing = 0;
    for (const auto& hand : gameState->getPlayerHandList()) {
        const bool sitsOut = isAway(hand->id);
        hand->betStates[0] = sitsOut ? folded : ActionType::NONE;
        playing += sitsOut ? 0 : 1;
    }
    return playing;
}

// Each candidate is seated, dropped or left to wait. Being seated wins over the timeout, so a
// player who has bought in late still gets a free seat.
void GameRoom::seatBankruptClients() {
    const int64_t now = tableMillis();
    // The loop works on a copy because it erases ids from bankruptPlayers.
    const std::vector<int64_t> candidates = bankruptPlayers;
    for (const int64_t clientId : candidates) {
        const auto client = getClientOfId(clientId);
        // This is checked anew for each candidate, because addPlayer may have taken the last seat.
        const bool isSeated = client && !isFull(false, true, false) && !isBankRupt(*client);
        // In a tournament, players who return must still be notified of their place.
        const bool isOver =
            !client || (now - client->bankruptSince > config.max_timeout_after_bankrupt && !mayReturn(*client));
        if (!isSeated && !isOver)
            continue;
        std::erase(bankruptPlayers, clientId);
        if (isSeated) {
            addPlayer(client);
            client->bankruptSince = -1;
        } else if (client) {
            client->kickReason = EKickReason::BANKRUPT;
        }
    }
}

void GameRoom::seatWaitingPlayers() {
    while (!waitingPlayers.empty() && !isFull(false, true, true)) {
        const auto client = getClientOfId(waitingPlayers.front());
        // The id is erased before the client is checked, so an id whose client has left can't
        // block the queue.
        waitingPlayers.erase(waitingPlayers.begin());
        if (client)
            addPlayer(client);
    }
}

// Gives a hand to each player who has none and leaves existing hands untouched. Players without
// enough money move to bankruptPlayers instead, which is why the loop runs over a copy.
void GameRoom::giveHandsToPlayers() {
    const std::vector<int64_t> seated = players;
    for (const int64_t playerId : seated) {
        const auto client = getClientOfId(playerId);
        if (gameState->getHandById(playerId) || !client)
            continue;
        if (isBankRupt(*client)) {
            std::erase(players, playerId);
            bankruptPlayers.push_back(playerId);
            client->bankruptSince = tableMillis();
        } else {
            const auto hand = gameState->addHand(playerId, false);
            hand->balance = client->money;
            // Extracting also forgets the seat, so it's offered only once. If somebody else sits
            // there now, the hand keeps the index it got from addHand.
            const auto seat = seatsOfBroke.extract(playerId);
            if (seat && !gameState->getHandAtTableIndex(static_cast<int>(seat.mapped())))
                hand->tableIndex = seat.mapped();
        }
    }
}

// The predicate also does the seating: a bot without a hand gets one if it has a buy-in of at
// least 1, and is erased otherwise.
void GameRoom::giveHandsToBots() {
    std::erase_if(bots, [this](const auto& bot) {
        if (gameState->getHandById(bot->botId))
            return false;
        if (bot->buyIn >= 1)
            gameState->addHand(bot->botId, true)->balance = bot->buyIn;
        return bot->buyIn < 1;
    });
}

bool GameRoom::isBankRupt(const ClientInfo& client) {
    const int64_t amount = getBankruptcyAmount();
    // If the bankruptcy amount is 0 and maxBuyIn is 5000, a client with 10000000000001 is treated
    // as broke, but one with 10000000000000 is not.
    return client.money <= amount || (amount < highStakes && client.money > impossibleMoney && client.money > maxBuyIn);
}

bool GameRoom::isClientInBankruptList(int64_t participantId) const {
    return std::find(bankruptPlayers.begin(), bankruptPlayers.end(), participantId) != bankruptPlayers.end();
}

std::vector<int64_t> GameRoom::clearBankRuptClientVector() {
    return std::exchange(bankruptPlayers, {});
}

void GameRoom::kickOutIdle() {
    for (const auto& hand : gameState->getHands()) {
        const auto client = getClientOfId(hand->id);
        // Resetting the count protects players who may still return from being kicked for turns
        // they missed while disconnected.
        if (client && mayReturn(*client))
            hand->timeoutCount = 0;
        // Bots are kicked for timeouts even if kick_real_players is off.
        if (hand->id < 1 || hand->timeoutCount < config.max_timeouts_to_kick ||
            (!hand->isBot && !config.kick_real_players))
            continue;
        removePlayerAndHand(hand->id);
        // The id is kept so that GameServer::sendToEachInRoom can send a last message and then set
        // the kick reason.
        kickedIdlePlayers.push_back(hand->id);
    }
}

// Chips

std::string GameRoom::getBuyInMoneyRejectReason(int64_t, int64_t amount) {
    if (amount < 1)
        return "non_positive_amount";
    return isTournamentMode() ? "buy_in_sent_for_tournament_room" : "";
}

// Accepts a buy-in only from a broke client in this room. An empty string means that the amount is
// accepted.
std::string GameRoom::getRejectReasonUnlessBroke(int64_t participantId, int64_t amount, const std::string& game) {
    // The qualified name runs GameRoom's own check, even if a derived room overrides it.
    const std::string reason = GameRoom::getBuyInMoneyRejectReason(participantId, amount);
    if (!reason.empty())
        return reason;
    const auto client = getClientOfId(participantId);
    if (!client)
        return "client_not_in_room";
    if (!isClientInBankruptList(participantId))
        return game + "_client_not_marked_bankrupt";
    if (client->money > getBankruptcyAmount())
        return game + "_client_already_has_money";
    return amount > getMaxBuyIn() ? "amount_greater_than_room_max_buy_in" : "";
}

void GameRoom::onBuyInFromUser(int64_t participantId, int64_t amount) {
    applyDeltaToHandAndClientInfo(participantId, amount);
    gameStateBroadcastPending = true;
}

void GameRoom::addPendingDeltaAmount(int64_t participantId, int32_t kind, int64_t amount) {
    pendingDeltas.push_back({participantId, kind, amount});
}

// The whole queue is emptied, so amounts for participants without a hand are dropped and not kept
// for later.
void GameRoom::applyAllPendingDeltaAmounts() {
    for (const PendingDelta& delta : std::exchange(pendingDeltas, {}))
        if (gameState->getHandById(delta.participantId))
            applyDeltaToHandAndClientInfo(delta.participantId, delta.amount);
}

// Applies and removes only the amounts of this participant and kind. Without a hand they are
// removed unapplied, and all others stay queued.
void GameRoom::applyPendingDeltaForHand(int64_t participantId, int32_t kind) {
    const bool hasHand = gameState->getHandById(participantId) != nullptr;
    std::erase_if(pendingDeltas, [&](const PendingDelta& delta) {
        const bool isMeant = delta.participantId == participantId && delta.kind == kind;
        if (isMeant && hasHand)
            applyDeltaToHandAndClientInfo(participantId, delta.amount);
        return isMeant;
    });
}

// Changes both copies of the money by the same amount to keep them in step. Either may be missing:
// a bankrupt player has a client but no hand.
void GameRoom::applyDeltaToHandAndClientInfo(int64_t participantId, int64_t amount) {
    if (const auto hand = gameState->getHandById(participantId))
        addChipsTo(hand->balance, amount);
    if (const auto client = getClientOfId(participantId))
        addChipsTo(client->money, amount);
}

void GameRoom::addPendingBetActionFromClient(int64_t participantId, int32_t cardSetIndex, int64_t amount,
                                             ActionType action) {
    pendingBetActions.push_back({participantId, cardSetIndex, amount, action});
}

// The hand's balance is what counts during play, so it overwrites the client's money and never the
// reverse.
void GameRoom::syncHandMoneyToClientInfo(int64_t participantId) {
    const auto hand = gameState->getHandById(participantId);
    const auto client = getClientOfId(participantId);
    if (hand && client)
        client->money = hand->balance;
}

void GameRoom::syncHandMoneyToClienfoForAll() {
    for (const auto& hand : gameState->getHands())
        syncHandMoneyToClientInfo(hand->id);
}

bool GameRoom::allReadyToDeal() const {
    const auto& hands = gameState->hands;
    return std::all_of(hands.begin(), hands.end(), [](const auto& hand) {
        // Hands with ids below 1 don't have to act, so they count as ready. Without any hands the
        // result is true.
        const ActionType state = hand->id > 0 ? hand->getBetState(0) : ActionType::DEAL;
        return state == ActionType::DEAL || state == ActionType::SIT_OUT;
    });
}
