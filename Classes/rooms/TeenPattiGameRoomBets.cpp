#include "Classes/cards/Chips.h"
#include "Classes/cards/TableTime.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/TeenPattiGameRoom.h"

bool TeenPattiGameRoom::onBetActionFromClient(int64_t handId, int32_t, int64_t, ActionType action, bool fromServer) {
    const auto hand = gameState ? std::static_pointer_cast<TeenPattiHand>(state().getHandById(handId)) : nullptr;
    if (!hand || !applyAction(*hand, action))
        return false;
    if (!fromServer)
        hand->timeoutCount = 0;
    // stamp() restarts the timer of the phase. Don't do that for players who only look at their cards (SEE), or they
    // could delay the table.
    if (action != ActionType::SEE)
        stamp();
    return true;
}

bool TeenPattiGameRoom::applyAction(TeenPattiHand& hand, ActionType action) {
    const bool isAsked = state().phase == TeenPattiPhase::sideShowAsked && hand.id == state().sideShowHandId;
    switch (action) {
    case ActionType::SEE:
        // Players can't look at their cards before everybody has paid the boot, the first bet of a round. Otherwise
        // they could avoid it by leaving with bad cards.
        if (state().phase == TeenPattiPhase::dealt)
            return false;
        if (state().gameVariation != EGameVariation::TPT_TOTALBLIND)
            hand.markSeenAndFlipCards();
        return true;
    case ActionType::SIDE_SHOW_ACCEPT:
        if (!isAsked)
            return false;
        hand.betStates[0] = action;
        state().phase = TeenPattiPhase::sideShowAccepted;
        return true;
    case ActionType::SIDE_SHOW_DECLINE:
        if (!isAsked)
            return false;
        hand.betStates[0] = action;
        state().phase = TeenPattiPhase::betting;
        endTurn();
        return true;
    default:
        return state().phase == TeenPattiPhase::betting && hand.id == state().turnHandId && applyTurn(hand, action);
    }
}

std::optional<TeenPattiGameRoom::Bet> TeenPattiGameRoom::getBet(const TeenPattiHand& hand, ActionType action) const {
    const int64_t stake = state().currentBet;
    const int64_t limit = state().chaalLimit;
    const int64_t factor = state().getSeenFactor();
    const bool doubles = action == ActionType::BLIND_DOUBLE || action == ActionType::CHAAL_DOUBLE;
    if (doubles && !state().canHandDouble(hand.id))
        return std::nullopt;
    switch (action) {
    case ActionType::PACK:
        return Bet{0, stake};
    case ActionType::BLIND:
    case ActionType::BLIND_DOUBLE: {
        if (hand.cardsSeen)
            return std::nullopt;
        const int64_t blind = action == ActionType::BLIND ? stake : 2 * stake;
        return Bet{blind, blind};
    }
    // Players who have seen their cards pay a multiple of the stake, or only the limit if the stake is higher than
    // that.
    case ActionType::CHAAL:
        return Bet{stake > limit ? limit : stake * factor, stake};
    case ActionType::CHAAL_DOUBLE:
        return Bet{2 * stake * factor, 2 * stake};
    case ActionType::SIDE_SHOW:
        if (!state().canCallSideShow(hand.id))
            return std::nullopt;
        return Bet{stake * factor, stake};
    // Players who can't afford the full price of a show pay all their chips instead, if these cover at least the stake.
    case ActionType::SHOW:
        if (state().getNumberOfNonFoldedHands() > 2 || hand.balance < stake)
            return std::nullopt;
        return Bet{std::min(stake * factor, hand.balance), stake};
    default:
        return std::nullopt;
    }
}

bool TeenPattiGameRoom::applyTurn(TeenPattiHand& hand, ActionType action) {
    const auto bet = getBet(hand, action);
    if (!bet || bet->cost > hand.balance)
        return false;
    applyDeltaToHandAndClientInfo(hand.id, -bet->cost);
    applyDeltaToHandAndClientInfo(VADHandClass::potId, bet->cost);
    addChipsTo(hand.totalBet, bet->cost);
    hand.betAmounts[0] = bet->cost;
    hand.betStates[0] = action;
    state().currentBet = bet->stake;
    if (action == ActionType::BLIND || action == ActionType::BLIND_DOUBLE)
        ++hand.blindCount;

    if (action == ActionType::SIDE_SHOW) {
        // Tell clients when the time to answer began.
        hand.turnStartTime = tableMillis();
        state().sideShowHandId = state().getPreviousTurnHand()->id;
        state().phase = TeenPattiPhase::sideShowAsked;
    } else if (action == ActionType::SHOW) {
        state().phase = TeenPattiPhase::show;
    } else {
        endTurn();
    }
    return true;
}

void TeenPattiGameRoom::endTurn() {
    if (!checkAndMakeBettingRoundComplete())
        state().rotateTurn(false);
}

bool TeenPattiGameRoom::checkAndMakeBettingRoundComplete() {
    stamp();
    const int playing = state().getNumberOfNonFoldedHands();
    const bool potIsFull = state().getHandById(VADHandClass::potId)->balance >= state().potLimit;
    const bool showIsCalled = playing == 2 && std::ranges::any_of(state().hands, [](const HandPtr& hand) {
                                  return hand->id >= 1 && hand->getBetState(0) == ActionType::SHOW;
                              });
    if (playing > 1 && !potIsFull && !showIsCalled)
        return false;
    state().phase = playing > 1 ? TeenPattiPhase::show : TeenPattiPhase::settling;
    return true;
}

void TeenPattiGameRoom::doCleanUpAndRemoveHand(int64_t participantId) {
    if (!gameState || !state().getHandById(participantId))
        return;
    const int64_t share = CertainShare::inTeenPatti(state(), participantId);
    applyDeltaToHandAndClientInfo(VADHandClass::potId, -share);
    applyDeltaToHandAndClientInfo(participantId, share);
    const int32_t phase = state().phase;
    if (phase < TeenPattiPhase::bootCollected || phase > TeenPattiPhase::sideShowDecided) {
        state().removeHandWithId(participantId);
        return;
    }

    // A side show, in which two players compare their cards, ends if one of them leaves.
    const bool holdsTurn = participantId == state().turnHandId;
    const bool endsSideShow =
        phase >= TeenPattiPhase::sideShowAsked && (holdsTurn || participantId == state().sideShowHandId);
    if (holdsTurn || endsSideShow)
        state().rotateTurn(false);
    state().removeHandWithId(participantId);
    if (!checkAndMakeBettingRoundComplete() && endsSideShow)
        state().phase = TeenPattiPhase::betting;
}
