/*
 * Moves one game from phase to phase by comparing the clock with two stamps, the time of the last
 * check and the start of the current turn or phase. periodicCheck computes both differences,
 * takeStep picks the action of the phase, and a step that changes the state restarts both stamps.
 * Bots and timeouts move through checkTurn, clients through onCardMoveActionFromClient, and both
 * paths meet in makeMove. From there the scoring phase leads to countPoints, which starts the next
 * turn or the ending.
 */
#include "Classes/rooms/ChaadarGameRoom.h"

#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/Stakes.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"

namespace {

// How long the phases last, in milliseconds.
constexpr double beforeSeating = 100;
constexpr double betweenSeatings = 300;
// Measured from the last change in the number of hands, so a late bot or player restarts this
// wait.
constexpr int64_t beforeLockingWithBots = 3000;
constexpr double afterLocking = 500;
constexpr double beforeDealing = 1000;
constexpr double betweenChecks = 500;
// Multiplied by the number of lines scored: two lines are shown for 6000 ms, and a move without a
// line passes on almost at once.
constexpr double timeForEachLine = 3000;
constexpr double beforeEnding = 3000;

// The level of the moves that the room makes for a player whose time has run out. 0 means the worst move.
constexpr int32_t levelForAbsentPlayer = 0;

// The limits rise, and the largest int64_t closes the list, so no buy-in can lie above the last
// one.
constexpr int64_t buyInLimits[] = {
    100,
    5'000,
    10'000,
    100'000,
    500'000,
    2'500'000,
    10'000'000,
    50'000'000,
    100'000'000,
    500'000'000,
    1'000'000'000,
    5'000'000'000,
    10'000'000'000,
    50'000'000'000,
    100'000'000'000,
    500'000'000'000,
    1'000'000'000'000,
    5'000'000'000'000,
    10'000'000'000'000,
    50'000'000'000'000,
    100'000'000'000'000,
    500'000'000'000'000,
    1'000'000'000'000'000,
    5'000'000'000'000'000,
    10'000'000'000'000'000,
    50'000'000'000'000'000,
    100'000'000'000'000'000,
    std::numeric_limits<int64_t>::max(),
};

} // namespace

// Counts the creation of the room as the first join, so the waits that start at lastJoinMs have a
// starting point.
ChaadarGameRoom::ChaadarGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                                 const ServerConfig& serverConfig, EGameVariation variation)
    : GameRoom(roomId, joinExistingRoom, minimumBuyIn, maximumBuyIn, serverConfig, variation),
      lastJoinMs(tableMillis()) {
    gameId = EGameId::CHAADAR;
}

std::pair<int64_t, int64_t> ChaadarGameRoom::getBuyInLimits(int64_t buyIn) {
    return buyInBand(buyInLimits, buyIn, 1);
}

// The time is set before the base class decides, so a join that it refuses also restarts the wait.
bool ChaadarGameRoom::addPlayer(const std::shared_ptr<ClientInfo>& client) {
    lastJoinMs = tableMillis();
    return GameRoom::addPlayer(client);
}

std::shared_ptr<Bot> ChaadarGameRoom::createNewBot(int64_t botId, int64_t userId, const std::string& name) {
    lastJoinMs = tableMillis();
    return std::make_shared<ChaadarBot>(botId, userId, name, "", minBuyIn);
}

bool ChaadarGameRoom::shouldAddBot() {
    return isTournamentBotDue(lastJoinMs, ChaadarPhase::seating);
}

// The blind is one percent of the maximum buy-in, for example 10 for 1000. The board and the pot
// are hands too and must exist before the deal: distribute4Each looks for the board among the
// hands, and placeInitialBetsAndSetTurn uses the pot without checking for null.
void ChaadarGameRoom::createGameStateOnGameStart() {
    gameState = std::make_shared<ChaadarGameState>(config.max_players_in_room, maxBuyIn / 100, minBuyIn, maxBuyIn,
                                                   config.bet_timout);
    gameState->phase = ChaadarPhase::created;
    gameState->addHand(VADHandClass::boardId, false);
    gameState->addHand(VADHandClass::potId, false);
}

// Copies the time instead of reading the clock again, so both stamps are equal.
void ChaadarGameRoom::stampTurn() {
    stamp();
    turnStartTime = lastStateChangeTime;
}

// Returns true if the state changed, and false as long as there is no state.
bool ChaadarGameRoom::periodicCheck() {
    if (!gameState)
        return false;
    // With nobody left after the lock, canDeclareGameOver is true because there are fewer than two
    // players. The game then ends here without the remaining phases.
    if (locked && gameState->getNumberOfPlayerHands() == 0) {
        checkAndSetGameOver();
        return false;
    }
    const int64_t now = tableMillis();
    if (!takeStep(static_cast<double>(now - lastStateChangeTime), static_cast<double>(now - turnStartTime)))
        return false;
    // Steps that return false must not get here. Restarting the turn time on every check would
    // keep the longer waits from ever running out.
    stampTurn();
    return true;
}

// Each case joins its wait and its action with &&, so the action runs only after the wait, and its
// result tells whether the state changed. The phase `over` falls to the default and stays as it
// is.
bool ChaadarGameRoom::takeStep(double sinceCheck, double sinceTurn) {
    switch (gameState->phase) {
    case ChaadarPhase::created:
        if (sinceTurn <= beforeSeating)
            return false;
        addRemoveHandsOnStart();
        return goTo(ChaadarPhase::seating);
    case ChaadarPhase::seating:
        return sinceCheck > betweenSeatings && fillTable(sinceTurn);
    case ChaadarPhase::locked:
        return sinceTurn > afterLocking && goTo(ChaadarPhase::beforeDealing);
    case ChaadarPhase::beforeDealing:
        return sinceTurn > beforeDealing && deal();
    case ChaadarPhase::turn:
        return sinceCheck > betweenChecks && checkTurn(sinceTurn);
    case ChaadarPhase::scoring:
        return sinceTurn > timeForEachLine * static_cast<double>(state().scoreHands.size()) && countPoints();
    case ChaadarPhase::ending:
        return sinceTurn > beforeEnding && endGame();
    default:
        return false;
    }
}

bool ChaadarGameRoom::goTo(int32_t phase) {
    gameState->phase = phase;
    return true;
}

// Locks the table if it's full and one of three things holds: the lock is overdue, there are no
// bots, or an earlier check saw it full and the number of hands has been stable for more than 3000
// ms. Otherwise it returns true only if the number of hands changed, which restarts that wait.
bool ChaadarGameRoom::fillTable(double sinceTurn) {
    const int before = state().getNumberOfPlayerHands();
    addRemoveHandsOnStart();
    if (isFull(true, true, true)) {
        const bool isOverdue = isLockOverdue();
        if (isOverdue || bots.empty() || (fullSeen && sinceTurn > beforeLockingWithBots)) {
            // Taking somebody out ends the step without a lock, so the table can fill up again
            // first.
            if (takeOutWhoseLineIsLost())
                return true;
            // Without bots, silence is judged from the last join. With bots it's judged from the
            // end of the wait: if the turn time began at 10000, from 13000. An overdue lock
            // doesn't wait for silent players.
            if (isOverdue || !isSomebodySilent(bots.empty() ? lastJoinMs : turnStartTime + beforeLockingWithBots)) {
                locked = true;
                return goTo(ChaadarPhase::locked);
            }
        }
        fullSeen = true;
    }
    // Restarts only the check time. The turn time must keep running, since the wait before locking
    // with bots is measured by it.
    stamp();
    return state().getNumberOfPlayerHands() != before;
}

bool ChaadarGameRoom::deal() {
    for (const auto& bot : bots)
        bot->resetOnRoundStart();
    // The hands must be up to date before the deal, because cards and the first turn go only to
    // hands that are in the state.
    addRemoveHandsOnStart();
    state().distribute4Each();
    state().setNextDealer();
    state().placeInitialBetsAndSetTurn();
    syncHandMoneyToClienfoForAll();
    state().phase = ChaadarPhase::turn;
    roomStats->onGameStarted(*this, gameState);
    return true;
}

// Makes a move for a bot that is ready or for a player whose time is up. Calling stamp alone
// spaces the checks 500 ms apart and leaves the turn time untouched.
bool ChaadarGameRoom::checkTurn(double sinceTurn) {
    stamp();
    const auto hand = state().getHandById(state().turnHandId);
    if (!hand)
        return false;
    const auto shared = std::static_pointer_cast<ChaadarGameState>(gameState);
    if (const auto bot = getBotThatIsReady(*hand, sinceTurn)) {
        // The cast holds because createNewBot makes only ChaadarBots.
        makeMove(static_cast<const ChaadarBot&>(*bot).playTurnAndReturnMoveAction(shared));
        bot->setNextRandomDelay(gameState);
        return true;
    }
    // Uses the start time of the hand, not of the room. A player who has used exactly betTimeout
    // is still in time.
    if (hand->isBot || tableMillis() - hand->turnStartTime <= state().betTimeout)
        return false;
    makeMove(ChaadarBot::playTurnAndReturnMoveActionForSID(shared, hand->id, levelForAbsentPlayer));
    // A move by the player sets this back to 0, so it counts missed turns in a row. It must rise
    // before kickOutIdle looks at the players.
    ++hand->timeoutCount;
    kickOutIdle();
    return true;
}

// Allows exactly one card, from the hand that has the turn, and only in the turn phase. The card
// must be in the first set of that hand, and the cell must be free. With 5 rows and 8 columns,
// positions run from 0 to 39.
bool ChaadarGameRoom::isAllowed(const ChaadarCardMoveAction& move) const {
    if (!move.isValid() || move.cards.size() != 1 || state().phase != ChaadarPhase::turn ||
        move.fromHandId != state().turnHandId)
        return false;
    const auto hand = state().getHandById(move.fromHandId);
    const auto board = std::static_pointer_cast<ChaadarHand>(state().getHandById(VADHandClass::boardId));
    const int8_t position = move.toPositions[0];
    return hand && hand->getSetIndexOfCard(move.cards[0]) == 0 && position >= 0 &&
           position < state().boardRows * state().boardColumns && !board->getCardAtPosition(position);
}

void ChaadarGameRoom::onCardMoveActionFromClient(int64_t handId, const ChaadarCardMoveAction& move) {
    if (!gameState || handId != move.fromHandId || !isAllowed(move))
        return;
    // The hand needs no null check, since isAllowed has just found it.
    state().getHandById(handId)->timeoutCount = 0;
    makeMove(move);
    // This move comes from outside periodicCheck, so nothing else restarts the turn time. Without
    // this, the player's thinking time would count towards the time in which the lines are shown.
    turnStartTime = tableMillis();
    gameStateBroadcastPending = true;
}

// The turn passes on before the points are counted, so during scoring turnHandId already names the
// next player. The points aren't lost, because each scored line carries the id of the player who
// made it.
void ChaadarGameRoom::makeMove(const ChaadarCardMoveAction& move) {
    state().processCardMoveAction(move, true);
    state().rotateTurn(false);
    state().phase = ChaadarPhase::scoring;
}

bool ChaadarGameRoom::countPoints() {
    state().addPreviousScoreToPlayerHand();
    setRoomRankingsAtRoundEnd();
    if (canDeclareGameOver()) {
        bankruptcyNoticePending = true;
        return goTo(ChaadarPhase::ending);
    }
    // The next player's clock starts now, so the time spent showing the lines isn't taken from
    // their turn.
    if (const auto next = state().getHandById(state().turnHandId))
        next->turnStartTime = tableMillis();
    return goTo(ChaadarPhase::turn);
}

bool ChaadarGameRoom::endGame() {
    checkAndSetGameOver();
    bankruptcyNoticePending = true;
    return goTo(ChaadarPhase::over);
}

// Equal totals share a rank, and the next total gets the next number: 30, 20, 20 and 10 points
// give ranks 1, 2, 2 and 3.
void ChaadarGameRoom::setRoomRankingsAtRoundEnd() {
    auto hands = gameState->getPlayerHandList();
    const auto total = [](const auto& hand) { return hand->scores[0]; };
    std::ranges::stable_sort(hands, std::ranges::greater(), total);
    std::map<int64_t, int32_t> ranks;
    int32_t rank = 0;
    for (size_t i = 0; i < hands.size(); ++i) {
        if (i == 0 || total(hands[i]) != total(hands[i - 1]))
            ++rank;
        ranks[hands[i]->id] = rank;
    }
    setRanks(std::move(ranks));
}

// In the ending phase all points are counted, so the places can't change even if a player leaves.
bool ChaadarGameRoom::isPlaceFinal(int64_t) {
    return gameOver || gameState->phase == ChaadarPhase::ending;
}

int32_t ChaadarGameRoom::getTournamentRoomRank(int64_t participantId) const {
    return roomStats->getRankForSID(participantId);
}

int64_t ChaadarGameRoom::getPrizeAmount(int64_t participantId) {
    return getShareOfPrizes(participantId, [this](int32_t place) { return state().getPrizeAmountForRank(place); });
}

// Before the deal all hands are empty as well, so empty hands count as the end only once the board
// has a card. Likewise, a lone player ends the game only after the lock, since that is normal
// while the table fills.
bool ChaadarGameRoom::canDeclareGameOver() {
    if (!gameState)
        return false;
    // With many seats, and after some players have left, the cards run out before the board is full.
    const bool cardsAreOut =
        state().getHandById(VADHandClass::boardId)->getNumCards(0) > 0 &&
        std::ranges::none_of(state().hands, [](const auto& hand) { return hand->id >= 1 && hand->getNumCards(0) > 0; });
    return (locked && state().getNumberOfPlayerHands() < 2) || state().isTableFull() || cardsAreOut;
}

void ChaadarGameRoom::doCleanUpAndRemoveHand(int64_t participantId) {
    if (!gameState)
        return;
    const int32_t phase = state().phase;
    const bool holdsTurn =
        participantId == state().turnHandId && (phase == ChaadarPhase::turn || phase == ChaadarPhase::scoring);
    // The turn must pass on while the hand is still in the state. This also applies during
    // scoring, when the turn already belongs to the next player.
    if (holdsTurn) {
        state().rotateTurn(false);
        stampTurn();
    }
    // A player who gives up gets the last place of those who still play.
    if (locked && !isPlaceFinal(participantId) && state().getHandById(participantId)) {
        // Counts the hands before the removal: the first of four players to leave gets place 4,
        // the next one place 3.
        roomStats->rankTable[participantId] = state().getNumberOfPlayerHands();
        roomStats->onPlacesFinal(*this, {participantId});
    }
    state().removeHandWithId(participantId);
}

void ChaadarGameRoom::beforeDestroy() {
    roomStats->onGameOver(*this, gameState);
}
