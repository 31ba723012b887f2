/*
 * Applies what players do during a betting round: bets, choices ahead of a turn, and leaving the
 * table. An accepted bet moves chips from the balance to the hand's bet, may raise the current
 * bet, and then either completes the round or passes the turn on. When the round is complete, only
 * the phase changes to collecting, and the chips reach the pot in a later step. A leaver first
 * gets the share that nobody else can win, then the same test for a complete round decides how
 * play goes on.
 */
#include "Classes/cards/Chips.h"
#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/RoomStats.h"

bool PokerGameRoom::onBetActionFromClient(int64_t handId, int32_t, int64_t amount, ActionType action) {
    const auto hand = gameState ? state().getHandById(handId) : nullptr;
    if (!hand || amount < 0 || state().phase != PokerPhase::betting || handId != state().turnHandId)
        return false;
    // The cost is worked out here, so the amount sent by a client doesn't matter for a fold, a
    // check or a call.
    const auto cost = getCost(*hand, amount, action);
    if (!cost)
        return false;
    // Limit the bet, so that the pot can't exceed the largest number.
    const int64_t mostInHand = std::numeric_limits<int64_t>::max() / state().numberOfSeats;
    // With 9 seats, each hand can put in about 1.02 * 10^18 chips, so that all of them together
    // still fit into 64 bits. The balance limits the bet too: a call of 300 with 250 left costs
    // 250.
    amount = std::min({*cost, hand->balance, mostInHand - hand->totalBet});
    // Everybody must see that a player has bet their last chips, also if they did it by raising or calling.
    if (amount > 0 && amount == hand->balance)
        action = ActionType::ALLIN;
    const int64_t currentBetBefore = state().currentBet;
    // The statistics need the table as it was before the action.
    roomStats->onBetActionFromUser(*this, gameState, handId, 0, amount, action);

    hand->timeoutCount = 0;
    addChipsTo(hand->totalBet, amount);
    addChipsTo(hand->betAmounts[0], amount);
    hand->betStates[0] = action;
    hand->forwardBetAction = ActionType::NONE;
    applyDeltaToHandAndClientInfo(handId, -amount);
    // An all-in can be smaller than the current bet. With a current bet of 400 and an all-in of
    // 250 in total, it stays 400.
    if (action == ActionType::ALLIN || action == ActionType::RAISE)
        state().currentBet = std::max(currentBetBefore, hand->betAmounts[0]);

    if (!endBettingRoundWhenComplete()) {
        // This is also how a check fails when there is something to call: it costs nothing, the
        // bet stays below the current one, and the turn isn't passed on. A player without chips
        // can't add more, so they are exempt.
        const bool tooLittle = !hand->hasFolded() && hand->balance > 0 && hand->betAmounts[0] < state().currentBet;
        if (tooLittle) {
            // A player who hasn't matched the bet keeps the turn. Their timer isn't restarted.
            hand->betStates[0] = ActionType::NONE;
        } else {
            state().rotateTurn(false);
            stamp();
        }
    }

    if (state().currentBet > currentBetBefore)
        clearForwardBettingsOnRaise();
    updateRecordOnPlayerAction(handId, action, amount);
    return true;
}

std::optional<int64_t> PokerGameRoom::getCost(const VADHandClass& hand, int64_t amount, ActionType action) const {
    switch (action) {
    case ActionType::FOLD:
    case ActionType::CHECK:
        return 0;
    case ActionType::CALL:
        // With a current bet of 400 and 150 already bet, a call costs 250. It's never negative.
        return std::max<int64_t>(0, state().currentBet - hand.getBetAmount(0));
    case ActionType::RAISE:
    case ActionType::ALLIN:
        return amount;
    default:
        return std::nullopt;
    }
}

bool PokerGameRoom::onForwardBetActionFromClient(int64_t handId, int32_t code, int32_t boardCards, int64_t currentBet,
                                                 bool set) {
    const auto hand = gameState ? state().getHandById(handId) : nullptr;
    if (!hand || state().phase != PokerPhase::betting)
        return false;
    // Any choice shows that the player is present, even one that is ignored below because the
    // table has changed.
    hand->timeoutCount = 0;
    if (!set) {
        hand->forwardBetAction = ActionType::NONE;
        return handId == state().turnHandId;
    }

    // The table has changed since the player chose.
    if (state().getHandById(VADHandClass::boardId)->getNumCards(0) != boardCards || state().currentBet != currentBet)
        return false;
    // A code that playForwardBet doesn't know has no effect there, so the player simply gets a
    // normal turn.
    hand->forwardBetAction = static_cast<ActionType>(code);
    hand->forwardBetCardCount = boardCards;
    hand->forwardBetCurrentBet = currentBet;
    return true;
}

void PokerGameRoom::clearForwardBettings() {
    for (const auto& hand : state().hands)
        hand->forwardBetAction = ActionType::NONE;
}

// These two choices were made for a certain price, which a raise has changed. The others don't
// depend on it and stay.
void PokerGameRoom::clearForwardBettingsOnRaise() {
    for (const auto& hand : state().hands) {
        if (hand->forwardBetAction == ActionType::CHECK || hand->forwardBetAction == ActionType::CALL)
            hand->forwardBetAction = ActionType::NONE;
    }
}

bool PokerGameRoom::checkBettingRoundComplete(std::initializer_list<int64_t> leftOut) const {
    const auto plays = [](const auto& hand) { return hand->id >= 1 && hand->getNumCards(0) > 0 && !hand->hasFolded(); };
    // The last player with chips must respond to an all-in of this round.
    const bool allInThisRound = std::ranges::any_of(state().hands, [&](const auto& hand) {
        // collectBets sets the bets to zero, so a bet here together with an empty balance means an
        // all-in of this round. If one player is all-in with 500 and the only other one has bet
        // 100, the round must go on until the other responds.
        return plays(hand) && hand->getBetAmount(0) >= 1 && hand->balance == 0;
    });
    if (state().getNumberOfPotentialBetters() < 2 && !allInThisRound)
        return true;

    // A player with chips still has to act if they haven't acted in this round or if a raise has
    // lifted the current bet above theirs.
    return std::ranges::none_of(state().hands, [&](const auto& hand) {
        return plays(hand) && hand->balance >= 1 && std::ranges::find(leftOut, hand->id) == leftOut.end() &&
               (hand->getBetState(0) == ActionType::NONE || hand->getBetAmount(0) < state().currentBet);
    });
}

// Restarts the time even if the round isn't complete. Use endBettingRoundWhenComplete where the
// current turn must keep its time.
bool PokerGameRoom::checkAndMakeBettingRoundComplete() {
    stamp();
    if (!checkBettingRoundComplete({}))
        return false;
    state().phase = PokerPhase::collecting;
    return true;
}

bool PokerGameRoom::endBettingRoundWhenComplete() {
    const int64_t lastChange = lastStateChangeTime;
    if (checkAndMakeBettingRoundComplete())
        return true;
    lastStateChangeTime = lastChange;
    return false;
}

void PokerGameRoom::takeOutCertainShare(const VADHandClass& leaver) {
    // Work out the share before anything moves, because it depends on the pot and the bets as they
    // are now.
    const CertainShare::PokerShare share = CertainShare::inPoker(state(), leaver.id);
    applyDeltaToHandAndClientInfo(VADHandClass::potId, -share.fromPot);
    for (const auto& [handId, amount] : share.fromBets)
        state().getHandById(handId)->betAmounts[0] -= amount;
    for (const PotClaim& claim : share.claimsOfOthers)
        static_cast<PokerHand&>(*state().getHandById(claim.handId)).maxWinAmount = claim.maxWinAmount;
    applyDeltaToHandAndClientInfo(leaver.id, share.total());
}

void PokerGameRoom::doCleanUpAndRemoveHand(int64_t participantId) {
    const auto hand = gameState ? state().getHandById(participantId) : nullptr;
    if (!hand)
        return;
    // In tournaments, leavers get nothing back, and their whole bet stays in play.
    if (!isTournamentMode())
        takeOutCertainShare(*hand);
    // The player takes back only the part of their bet that nobody else can win. The others play for the rest.
    if (hand->getBetAmount(0) > 0)
        state().abandonedBets.push_back(hand->getBetAmount(0));
    if (state().phase != PokerPhase::betting) {
        state().removeHandWithId(participantId);
        return;
    }

    // Passing the turn on makes the next player act again, so check first whether anybody still has to.
    bool complete = false;
    // The leaver is left out of the test because their hand is still in the list. The turn moves
    // on before the hand is removed, so that it doesn't stay with a player who is gone.
    if (participantId == state().turnHandId) {
        complete = checkBettingRoundComplete({participantId});
        state().rotateTurn(false);
        stamp();
    }
    state().removeHandWithId(participantId);
    // The test after the removal can fail because the turn has already moved on. The earlier
    // result then still ends the round.
    if (!endBettingRoundWhenComplete() && complete)
        state().phase = PokerPhase::collecting;
}

std::string PokerGameRoom::getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) {
    return getRejectReasonUnlessBroke(participantId, amount, "poker");
}
