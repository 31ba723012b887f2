/*
 * Handles what players and bots do during a round, and what happens when they leave.
 * onBetActionFromClient() checks the hand and the set, and applyAction() admits an action only in
 * its own phase. Bets and insurance answers take effect at once. A turn is only planned by
 * planTurn(), which switches to the action phase, and carryOutPlannedActions() draws or splits
 * after waitTime. Then playTurns() and passTurnOn() look for the next unfinished set or hand over
 * to the dealer.
 */
#include "Classes/cards/Chips.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/CertainShare.h"
#include "Classes/server/Bot.h"

namespace {

using ActionType = VADHandClass::ActionType;

// Milliseconds from a player's decision, such as to take a card, until it's carried out.
constexpr double actionTime = 500;
constexpr double splitTime = 1500;
// Milliseconds between the last player's decision and the dealer's turn.
constexpr double dealerTimeAfterStand = 1000;
constexpr double dealerTimeAfterCard = 2000;

bool isOut(ActionType state) {
    return state == ActionType::BUST || state == ActionType::SIT_OUT;
}

// A doubled set gets one more card only, so it counts as finished. A set that reaches 21 by a hit
// doesn't, so its player still has to stand.
bool isFinished(const VADHandClass& hand, size_t set) {
    const ActionType state = hand.betStates[set];
    return isOut(state) || state == ActionType::STAND || state == ActionType::DOUBLEDOWN ||
           static_cast<const BlackJackHand&>(hand).isBlackjackAtSetIndex(static_cast<int64_t>(set));
}

} // namespace

bool BlackJackRoom::onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action,
                                          bool fromServer) {
    const auto hand = gameState ? std::static_pointer_cast<BlackJackHand>(state().getHandById(handId)) : nullptr;
    // The cast turns a negative index into a huge one, so this check refuses it as well.
    if (!hand || static_cast<size_t>(cardSetIndex) >= hand->cardSets.size() ||
        hand->betStates[0] == ActionType::SIT_OUT || !applyAction(*hand, amount, action))
        return false;
    // Restart the time of the phase, unless the player has only changed their bet. Otherwise they could delay the
    // table.
    if (!fromServer && action != ActionType::CHANGE_BET_AMOUNT) {
        hand->timeoutCount = 0;
        stamp();
    }
    return true;
}

bool BlackJackRoom::applyAction(BlackJackHand& hand, int64_t amount, ActionType action) {
    switch (action) {
    case ActionType::DEAL:
    case ActionType::CHANGE_BET_AMOUNT:
        return state().phase == BlackJackPhase::betting && placeBet(hand, amount, action);
    case ActionType::INSURE:
    case ActionType::DONT_INSURE:
        return state().phase == BlackJackPhase::insurance && answerInsurance(hand, action == ActionType::INSURE);
    default:
        return state().phase == BlackJackPhase::turn && hand.id == state().turnHandId && planTurn(hand, action);
    }
}

// A negative amount moves chips back. Lowering a bet from 500 to 300 puts in -200.
void BlackJackRoom::putIn(VADHandClass& hand, int64_t amount) {
    applyDeltaToHandAndClientInfo(hand.id, -amount);
    addChipsTo(hand.totalBet, amount);
}

bool BlackJackRoom::placeBet(BlackJackHand& hand, int64_t amount, ActionType action) {
    int64_t& bet = hand.betAmounts[0];
    // Only the difference to the present bet must be covered. Going from 500 to 800 takes a
    // balance of 300.
    if (amount < 0 || amount - bet > hand.balance)
        return false;
    const bool isDeal = action == ActionType::DEAL;
    // If the amount is 0, the player confirms the bet that they have already placed.
    const bool keepsBet = isDeal && amount == 0;
    if (isDeal && (hand.betStates[0] == ActionType::DEAL || (keepsBet && bet < 1)))
        return false;
    if (!keepsBet) {
        putIn(hand, amount - bet);
        bet = amount;
    }
    if (isDeal) {
        hand.betStates[0] = ActionType::DEAL;
        dealWhenReady();
    }
    return true;
}

// Also runs outside of periodicCheck(), for example when a player confirms a bet, so it restarts
// the clock itself.
void BlackJackRoom::dealWhenReady() {
    if (allReadyToDeal()) {
        state().phase = BlackJackPhase::dealing;
        stamp();
    }
}

bool BlackJackRoom::answerInsurance(BlackJackHand& hand, bool insures) {
    if (!hand.isAskedForInsurance())
        return false;
    const int64_t price = hand.betAmounts[0] / 2;
    // A player who asks for insurance but can't pay half the bet declines instead, and the answer
    // is still accepted.
    if (insures && hand.balance >= price) {
        hand.setInsuranceStatus(EInsuranceStatus::INSURED, 0);
        hand.betStates[0] = ActionType::INSURE;
        putIn(hand, price);
    } else {
        hand.setInsuranceStatus(EInsuranceStatus::DECLINED, 0);
        hand.betStates[0] = ActionType::DONT_INSURE;
    }
    startPeekWhenAllAnswered();
    return true;
}

bool BlackJackRoom::planTurn(BlackJackHand& hand, ActionType action) {
    const int32_t set = state().turnSetIndex;
    const auto index = static_cast<size_t>(set);
    // Chips for doubling down move right here, but those for a split only when carryOut() performs
    // it.
    const bool isAllowed = action == ActionType::STAND || (action == ActionType::HIT && !hand.isBusted(set)) ||
                           (action == ActionType::SPLIT && hand.canSplit(set)) ||
                           (action == ActionType::DOUBLEDOWN && state().isDoubleDownEnabledforCurrentHand());
    if (!isAllowed)
        return false;
    if (action == ActionType::DOUBLEDOWN) {
        // Has to come before the doubling. A bet of 100 puts in another 100 and becomes 200.
        // Afterwards, this line would take 200.
        putIn(hand, hand.betAmounts[index]);
        hand.betAmounts[index] *= 2;
    }
    hand.betStates[index] = action;
    addPendingBetActionFromClient(hand.id, set, -1, action);
    waitTime = action == ActionType::SPLIT ? splitTime : actionTime;
    state().phase = BlackJackPhase::action;
    return true;
}

bool BlackJackRoom::playBot(const VADHandClass& hand, double passed) {
    const auto bot = getBotThatIsReady(hand, passed);
    if (!bot)
        return false;
    const auto turn = bot->playTurnAndReturnAction(gameState);
    return onBetActionFromClient(hand.id, turn.cardSetIndex, turn.amount, turn.action, false);
}

bool BlackJackRoom::checkTurn(double passed) {
    const auto hand = state().getHandById(state().turnHandId);
    if (!hand)
        return false;
    if (passed < static_cast<double>(state().betTimeout))
        return playBot(*hand, passed);
    // The room stands on the player's behalf. Since fromServer is true, the count of missed turns
    // isn't reset, and the increment below adds to it before kickOutIdle() runs.
    onBetActionFromClient(hand->id, state().turnSetIndex, 0, ActionType::STAND, true);
    ++hand->timeoutCount;
    kickOutIdle();
    return true;
}

bool BlackJackRoom::carryOutPlannedActions() {
    const auto actions = getAllPendingBetActionFromClient();
    clearAllPendingBetActionFromClient();
    // Set before the actions run, because carryOut() switches to the bust phase if a set goes over
    // 21. The turns go on only if that didn't happen.
    state().phase = BlackJackPhase::turn;
    for (const ParticipantAction& planned : actions) {
        // Ignore the actions of players who have left in the meantime.
        if (const auto hand = state().getHandById(planned.participantId))
            carryOut(static_cast<BlackJackHand&>(*hand), planned.cardSetIndex, planned.action);
    }
    if (state().phase == BlackJackPhase::turn)
        playTurns();
    return true;
}

void BlackJackRoom::carryOut(BlackJackHand& hand, int32_t set, ActionType action) {
    // This wait counts if no set is left to play and the dealer is next.
    waitTime = action == ActionType::STAND ? dealerTimeAfterStand : dealerTimeAfterCard;
    if (action == ActionType::HIT || action == ActionType::DOUBLEDOWN) {
        drawCard(hand, set);
        if (hand.isBusted(set)) {
            state().phase = BlackJackPhase::bust;
            return;
        }
    }
    if (action == ActionType::SPLIT)
        putIn(hand, -hand.split(set));
    // The player may continue with this set.
    if (action == ActionType::HIT || action == ActionType::SPLIT)
        hand.betStates[static_cast<size_t>(set)] = ActionType::NONE;
}

void BlackJackRoom::playTurns() {
    state().phase = BlackJackPhase::turn;
    passTurnOn();
    if (const auto holder = state().getHandById(state().turnHandId))
        holder->turnStartTime = tableMillis();
}

void BlackJackRoom::passTurnOn() {
    const auto hasUnfinishedSet = [](const auto& hand) {
        for (size_t set = 0; hand->id >= 1 && set < hand->cardSets.size(); ++set) {
            if (!isFinished(*hand, set))
                return true;
        }
        return false;
    };
    // Without this check the loop below might never end, since it rotates the turn until it meets
    // an unfinished set.
    if (std::ranges::none_of(state().hands, hasUnfinishedSet)) {
        state().phase = BlackJackPhase::dealerPlays;
        return;
    }
    for (;;) {
        const auto hand = state().getHandById(state().turnHandId);
        if (hand && !isFinished(*hand, static_cast<size_t>(state().turnSetIndex)))
            return;
        state().rotateTurn(false);
    }
}

// Also true without any players, since all_of() accepts an empty list.
bool BlackJackRoom::isEverybodyOut() const {
    return std::ranges::all_of(
        state().hands, [](const auto& hand) { return hand->id < 1 || std::ranges::all_of(hand->betStates, isOut); });
}

void BlackJackRoom::doCleanUpAndRemoveHand(int64_t participantId) {
    const auto hand = gameState ? state().getHandById(participantId) : nullptr;
    if (!hand)
        return;
    // The hand must still be in the state here, because the share is looked up by the
    // participant's id.
    applyDeltaToHandAndClientInfo(participantId, CertainShare::inBlackJack(state(), participantId));
    // Happens before the removal, while the turn can still move on from this hand. The clock
    // restarts so that the next player gets the full time.
    if (participantId == state().turnHandId) {
        // The player is leaving, so pass the turn to the next player, not to another set of this hand.
        state().turnSetIndex = static_cast<int32_t>(hand->cardSets.size()) - 1;
        state().rotateTurn(false);
        if (state().phase == BlackJackPhase::turn)
            stamp();
    }
    state().removeHandWithId(participantId);
    // The others may have been waiting for just this player, so the phase is looked at again.
    // During insurance, checkInsuranceAnswers() does this in a later step.
    if (state().getNumberOfPlayerHands() == 0)
        clearTable();
    else if (state().phase == BlackJackPhase::turn)
        passTurnOn();
    else if (state().phase == BlackJackPhase::betting)
        dealWhenReady();
}
