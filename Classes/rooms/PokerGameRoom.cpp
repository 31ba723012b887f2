/*
 * Runs a poker table as a state machine. Each call of periodicCheck reads the phase and, once that
 * phase has lasted long enough, runs its step, which sets the next phase or stays for another turn
 * or card. A hand goes from startRound through betting, collectBets and the streets to the
 * showdown, settle and cleanUp, with shortcuts when too few players can still bet. The steps share
 * the game state, the time of the last change that stamp() restarts, and waitTime, which one step
 * sets for a later phase. The record of the hand is updated along the way if there is one.
 */
#include "Classes/rooms/PokerGameRoom.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "Classes/server/Bot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"

namespace {

// How long the phases last, in milliseconds.
constexpr double beforeFirstRound = 1000;
constexpr double betweenRounds = 5000;
constexpr double beforeTurns = 500;
constexpr double beforeCollecting = 500;
// collectBets picks one of these two for waitTime: the long one if chips went into the pot, the
// short one if everybody checked.
constexpr double streetAfterBets = 1500;
constexpr double streetWithoutBets = 100;
constexpr double beforeBetting = 1000;
constexpr double betweenRunOutStreets = 2500;
constexpr double beforeOpenCards = 0.2;
constexpr double beforeSettling = 2000;
constexpr double afterCleaningUp = 1000;
// Milliseconds for which bots wait at least. Their own delay can already be over when new cards are dealt, since it's
// counted from the last bet.
constexpr int64_t shortestBotTurn = 700;
// If a player has chosen an action ahead of their turn, it waits this long for a ping from their app. Without one, the
// player gets a normal turn. Apps ping once a second.
constexpr int64_t timeForPing = 1500;

// Actions that a player can choose ahead of their turn.
enum ForwardBet : int32_t {
    fold = 1,
    check = 2,
    call = 3,
    allIn = 5,
    // A raise doesn't cancel these two, because they hold at any price.
    // clearForwardBettingsOnRaise removes only CHECK and CALL.
    checkOrFold = 11,
    callAny = 12,
};

} // namespace

PokerGameRoom::PokerGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                             const ServerConfig& serverConfig, EGameVariation variation)
    : GameRoom(roomId, joinExistingRoom, minimumBuyIn, maximumBuyIn, serverConfig, variation) {
    gameId = EGameId::POKER;
}

PokerGameRoom::~PokerGameRoom() = default;

void PokerGameRoom::createGameStateOnGameStart() {
    // A minimum buy-in of 100'000 gives a small blind of 2'000. Without a minimum it's 1'000.
    const int64_t smallBlind = minBuyIn > 0 ? minBuyIn / 50 : 1000;
    installGameState(std::make_shared<PokerGameState>(config.max_players_in_room, smallBlind, minBuyIn, maxBuyIn,
                                                      config.bet_timout));
}

// The board and the pot are kept as hands in the same list as the players. That's why the loops
// over players skip ids below 1.
void PokerGameRoom::installGameState(std::shared_ptr<PokerGameState> newState) {
    gameState = std::move(newState);
    gameState->phase = PokerPhase::created;
    gameState->addHand(VADHandClass::boardId, false);
    gameState->addHand(VADHandClass::potId, false);
    gamePlayRecord = config.store_game_records ? std::make_shared<RCGamePlayRecord>() : nullptr;
}

// Between hands, cleanUp has already taken back the cards and cleared the bets, so nobody who is
// switched then leaves a running hand.
bool PokerGameRoom::isInStateSuitableForUserSwitching() {
    return gameState && gameState->phase == PokerPhase::betweenHands;
}

// The step to the right of each && runs only when the time is over, so earlier calls change
// nothing and return false. The elapsed time is read once, before the step can restart it.
bool PokerGameRoom::periodicCheck() {
    if (!gameState)
        return false;
    const double passed = elapsed();
    switch (gameState->phase) {
    case PokerPhase::created:
        return passed > beforeFirstRound && startRound();
    case PokerPhase::betweenHands:
        return passed > betweenRounds && startRound();
    case PokerPhase::betting:
        return passed > beforeTurns && checkTurn();
    case PokerPhase::collecting:
        return passed > beforeCollecting && collectBets();
    case PokerPhase::beforeStreet:
        return passed > waitTime && dealNextStreet();
    case PokerPhase::streetDealt:
        return passed > beforeBetting && startBettingRound();
    case PokerPhase::runOut:
        return passed > betweenRunOutStreets && runOutBoard();
    case PokerPhase::boardComplete:
        return passed > beforeOpenCards && openCards();
    case PokerPhase::showdown:
        return passed > beforeSettling && settle();
    case PokerPhase::result:
        return passed > waitTime && cleanUp();
    default:
        return false;
    }
}

bool PokerGameRoom::startRound() {
    for (const auto& bot : bots)
        bot->resetOnRoundStart();
    addRemoveHandsOnStart();

    // Don't start a hand with fewer than two players. If all but one have left a tournament, it ends here.
    if (letAwaySitOut(ActionType::FOLD) < 2) {
        setRoomRankingsAtRoundEnd();
        endTournamentWhenOver();
        // Go back to waiting, also if this was the first attempt after the table was created. The
        // stamp makes the next attempt wait for betweenRounds again.
        state().phase = PokerPhase::betweenHands;
        stamp();
        return true;
    }

    ++roundCounter;
    // This comes before the blinds are placed, so that a tournament's higher blinds already count
    // for this hand.
    incrementMinBetOnRoundFinish();
    state().distribute2Each();
    // Choices ahead of a turn only count for the hand that the player has seen.
    state().getHandById(VADHandClass::dealerId)->turnStartTime = tableMillis();
    // Set the phase before the check for a complete round below, since that check may move it on
    // to collecting.
    state().phase = PokerPhase::betting;
    state().setNextDealer();
    state().placeInitialBetsAndSetTurn();
    syncHandMoneyToClienfoForAll();

    // Skip the player who acts first if the blind has taken their last chips.
    const auto first = state().getHandById(state().turnHandId);
    if (first && first->balance == 0 && !checkAndMakeBettingRoundComplete())
        state().rotateTurn(false);

    stamp();
    roomStats->onGameStarted(*this, gameState);
    // The record starts after the blinds are placed, so it holds the balances that the players
    // have left after paying them.
    updateRecordOnGameStart();
    return true;
}

// At most one of the three ways to end a turn takes effect per call. The first that acts stops the
// chain, so the timeout only counts if neither a bot nor a stored choice has played.
bool PokerGameRoom::checkTurn() {
    const auto hand = state().getHandById(state().turnHandId);
    if (!hand) {
        // The player whose turn it is has disappeared, so the others finish the hand.
        state().phase = PokerPhase::collecting;
        return true;
    }
    return playBotTurn(*hand) || playForwardBet(*hand) || foldOnTimeout(*hand);
}

bool PokerGameRoom::playBotTurn(VADHandClass& hand) {
    const auto bot = getBotThatIsReady(hand, elapsed());
    if (!bot || tableMillis() - hand.turnStartTime < shortestBotTurn)
        return false;
    const auto [action, amount] =
        bot->getBetAction(gameState, hand.id, bot->aggression, bot->iq, getAverageXPLevelOfUsers());
    // Bots use the same entry as clients, so their bets pass the same checks and limits. After a
    // refusal the turn stays open, and the bot is asked again in a later call.
    if (!onBetActionFromClient(hand.id, 0, amount, action))
        return false;
    bot->setNextRandomDelay(gameState);
    stamp();
    return true;
}

// Turns the stored choice into a normal bet. If it returns false, the choice stays stored and the
// player can still act until the timeout.
bool PokerGameRoom::playForwardBet(VADHandClass& hand) {
    // With a current bet of 400 and 100 already bet, 300 are missing. A player with only 250 left
    // calls with 250, which onBetActionFromClient then turns into an all-in.
    const int64_t missing = state().currentBet - hand.getBetAmount(0);
    const bool nothingToCall = missing <= 0;
    ActionType action = ActionType::CHECK;
    int64_t amount = 0;
    switch (static_cast<int32_t>(hand.forwardBetAction)) {
    case ForwardBet::fold:
        action = ActionType::FOLD;
        break;
    case ForwardBet::check:
        if (!nothingToCall)
            return false;
        break;
    // Both act alike here. They differ earlier: a raise cancels call, but not callAny.
    case ForwardBet::call:
    case ForwardBet::callAny:
        if (!nothingToCall) {
            action = ActionType::CALL;
            amount = std::min(missing, hand.balance);
        }
        break;
    case ForwardBet::allIn:
        action = ActionType::ALLIN;
        amount = hand.balance;
        break;
    case ForwardBet::checkOrFold:
        if (!nothingToCall)
            action = ActionType::FOLD;
        break;
    default:
        return false;
    }
    // Don't bet chips for a player whose app has lost its connection. It wouldn't be notified of the bet, so their
    // wallet would keep the chips.
    if (amount > 0 && !isWatching(hand))
        return false;
    return onBetActionFromClient(hand.id, 0, amount, action);
}

// playForwardBet asks again in each call while the choice is stored, so a ping that arrives a
// little late can still release the bet.
bool PokerGameRoom::isWatching(const VADHandClass& hand) {
    if (isAway(hand.id))
        return false;
    const auto client = getClientOfId(hand.id);
    // Without pings, such as in tournaments, a player who isn't away counts as watching. If this
    // is true, the client and its socket exist, so the line below can use them.
    const bool isPinged =
        config.ping_enabled && !isTournamentMode() && client && client->socket && client->socket->sendsPings();
    return !isPinged ||
           (client->socket->lastPingTime > hand.turnStartTime && tableMillis() - hand.turnStartTime <= timeForPing);
}

bool PokerGameRoom::foldOnTimeout(VADHandClass& hand) {
    if (tableMillis() - hand.turnStartTime <= state().betTimeout)
        return false;
    // Set the fold directly. onBetActionFromClient would reset timeoutCount, which has to grow
    // with each missed turn.
    hand.betStates[0] = ActionType::FOLD;
    ++hand.timeoutCount;
    if (!checkAndMakeBettingRoundComplete())
        state().rotateTurn(false);
    kickOutIdle();
    return true;
}

// Moves the bets of the round into the pot and chooses the next phase. The unmatched part goes
// back first, so that it counts neither for the pot nor for the refreshed limits of what each
// player can win.
bool PokerGameRoom::collectBets() {
    stamp();
    returnUnmatchedBet();
    state().refreshMaxWinAmountsForAll();
    clearForwardBettings();
    // Bets of players who have left no longer belong to a hand, so they are added here and then
    // forgotten. Otherwise, the next round would collect them again.
    int64_t sum = std::accumulate(state().abandonedBets.begin(), state().abandonedBets.end(), int64_t{0}, addChips);
    state().abandonedBets.clear();
    for (const auto& hand : state().hands) {
        if (hand->id < 1)
            continue;
        addChipsTo(sum, hand->betAmounts[0]);
        hand->betAmounts[0] = 0;
        // FOLD and ALLIN last for the whole hand. The others return to NONE, which
        // checkBettingRoundComplete takes as a player who still has to act.
        if (!hand->hasFolded() && hand->betStates[0] != ActionType::ALLIN)
            hand->betStates[0] = ActionType::NONE;
    }
    applyDeltaToHandAndClientInfo(VADHandClass::potId, sum);

    const bool contested = state().getNumberOfNonFoldedHands() >= 2;
    // After the river there is no more betting. Cards are opened only if at least two players are
    // left, otherwise the last one goes straight to the showdown.
    if (state().getHandById(VADHandClass::boardId)->getNumCards(0) == 5) {
        state().phase = contested ? PokerPhase::boardComplete : PokerPhase::showdown;
        return true;
    }
    if (state().getNumberOfPotentialBetters() >= 2) {
        state().phase = PokerPhase::beforeStreet;
        waitTime = sum > 0 ? streetAfterBets : streetWithoutBets;
    } else if (!contested) {
        state().phase = PokerPhase::showdown;
    } else {
        // At least two players are still in, but fewer than two can bet. So their cards are shown
        // and the rest of the board is dealt without betting.
        state().showAllNonFoldedCards();
        state().phase = PokerPhase::runOut;
    }
    state().currentBet = 0;
    return true;
}

// Finds the highest and the second highest bet in one pass and returns the difference. With bets
// of 300, 500 and 200, the matched amount is 300, so the player with 500 gets back 200. Folded
// hands count too, since their chips have matched a part of the bet.
void PokerGameRoom::returnUnmatchedBet() {
    std::shared_ptr<VADHandClass> highest;
    // Bets left behind by leavers also match. If one of them is 400 in the example of 300, 500 and
    // 200, only 100 go back.
    int64_t matched = std::accumulate(state().abandonedBets.begin(), state().abandonedBets.end(), int64_t{0},
                                      [](int64_t most, int64_t bet) { return std::max(most, bet); });
    for (const auto& hand : state().hands) {
        if (hand->id < 1)
            continue;
        const bool isHighest = !highest || hand->getBetAmount(0) > highest->getBetAmount(0);
        // A new highest bet pushes the former one down to second place, any other bet is itself a
        // candidate for it. The first hand has no predecessor, so nothing is compared. Two equal
        // highest bets make the difference zero.
        if (const auto& lower = isHighest ? highest : hand)
            matched = std::max(matched, lower->getBetAmount(0));
        if (isHighest)
            highest = hand;
    }
    const int64_t unmatched = highest ? highest->getBetAmount(0) - matched : 0;
    if (unmatched <= 0)
        return;
    addChipsTo(highest->betAmounts[0], -unmatched);
    // The returned chips were never at risk, so they must not count as part of what the player has
    // put into this hand.
    addChipsTo(highest->totalBet, -unmatched);
    applyDeltaToHandAndClientInfo(highest->id, unmatched);
}

bool PokerGameRoom::dealNextStreet() {
    state().add1CardToTableAfterTurn();
    state().phase = PokerPhase::streetDealt;
    return true;
}

// Counts the players again, because some may have left since collectBets chose to deal this
// street. The hand then goes on without betting or ends.
bool PokerGameRoom::startBettingRound() {
    if (state().getNumberOfPotentialBetters() >= 2) {
        state().resetPlayerTurnNextToDealer();
        state().phase = PokerPhase::betting;
        updateRecordOnCardAddedToTable();
    } else if (state().getNumberOfNonFoldedHands() < 2) {
        state().phase = PokerPhase::showdown;
    } else if (state().getHandById(VADHandClass::boardId)->getNumCards(0) <= 4) {
        state().showAllNonFoldedCards();
        state().phase = PokerPhase::runOut;
    } else {
        state().phase = PokerPhase::boardComplete;
        updateRecordOnCardAddedToTable();
    }
    state().currentBet = 0;
    return true;
}

// Deals one step per call and stays in this phase until the board has five cards. The stamp puts a
// pause after each step, also after the last card.
bool PokerGameRoom::runOutBoard() {
    stamp();
    state().showAllNonFoldedCards();
    if (state().getHandById(VADHandClass::boardId)->getNumCards(0) <= 4) {
        state().add1CardToTableAfterTurn();
        updateRecordOnCardAddedToTable();
    } else {
        state().phase = PokerPhase::boardComplete;
    }
    return true;
}

bool PokerGameRoom::openCards() {
    state().showAllNonFoldedCards();
    state().phase = PokerPhase::showdown;
    return true;
}

bool PokerGameRoom::cleanUp() {
    stamp();
    waitTime = afterCleaningUp;
    state().clearMaxWinAmountForAll();
    state().clearScoreHands();
    state().collectAllToDeckAndFlush();
    state().phase = PokerPhase::betweenHands;
    for (const auto& hand : state().hands) {
        // This also covers the board and the pot. The fields below are reset for players only.
        hand->totalBet = 0;
        if (hand->id < 1)
            continue;
        hand->betStates[0] = ActionType::NONE;
        hand->betAmounts[0] = 0;
        // Taken before the next blinds, so that it holds what the player owns when the next hand
        // begins.
        hand->balanceAtRoundStart = hand->balance;
    }
    addRemoveHandsOnStart();
    // Players may have left while the result was shown, so rank the others again.
    setRoomRankingsAtRoundEnd();
    endTournamentWhenOver();
    return true;
}

// Both startRound and cleanUp call this. The first test makes later calls do nothing, so the
// notice is requested only once, when the game turns out to be over.
void PokerGameRoom::endTournamentWhenOver() {
    if (isGameOver() || state().getNumberOfPlayerHands() < 1)
        return;
    checkAndSetGameOver();
    if (isTournamentMode() && isGameOver())
        bankruptcyNoticePending = true;
}

void PokerGameRoom::updateRecordOnGameStart() {
    if (!gamePlayRecord)
        return;
    // A new object instead of a cleared one, so that whoever still holds the previous record keeps
    // the finished hand.
    gamePlayRecord = std::make_shared<RCGamePlayRecord>();
    gamePlayRecord->addGameInfo(std::to_string(id), static_cast<int32_t>(state().dealerTableIndex));
    for (const auto& hand : state().hands) {
        gamePlayRecord->addPlayerInfo(static_cast<int32_t>(hand->tableIndex), "", hand->balance, hand->id);
        const auto& cards = hand->cardSets[0];
        for (size_t i = 0; i < std::min<size_t>(cards.size(), 2); ++i)
            gamePlayRecord->addCardToPlayerHand(hand->id, cards[i]->id);
    }
}

void PokerGameRoom::updateRecordOnCardAddedToTable() {
    if (!gamePlayRecord)
        return;
    // The whole board is written again each time, so repeated calls don't record a card twice.
    gamePlayRecord->clearTableCards();
    for (const auto& card : state().getHandById(VADHandClass::boardId)->getCardList(0))
        gamePlayRecord->addCardToTable(card->id);
}

// Gets the action after onBetActionFromClient has limited it. A call that took the last chips is
// recorded as ALLIN with the amount really paid.
void PokerGameRoom::updateRecordOnPlayerAction(int64_t handId, ActionType action, int64_t amount) {
    if (gamePlayRecord)
        gamePlayRecord->addBetInfo(handId, action, amount);
}

void PokerGameRoom::updateRecordOnPlayerWin(int64_t handId, int64_t amount) {
    if (gamePlayRecord)
        gamePlayRecord->addWinInfo(handId, amount);
}
