#include "Classes/table/BlackJackLedger.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/CertainShare.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

constexpr int64_t winXp = 3;

constexpr int64_t pushXp = 2;
constexpr int64_t lossXp = 1;

} // namespace

int64_t BlackJackLedger::chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) {
    // During betting, the bet still belongs to the player, who can take it back.
    return own.balance + (state.phase == BlackJackPhase::betting ? own.getBetAmount(0) : 0);
}

int64_t BlackJackLedger::certainShare(const VADGameStateClass& state, const VADHandClass& own) const {
    // While the player can take the bet back, it's part of chipsAtTable().
    return state.phase == BlackJackPhase::betting
               ? 0
               : CertainShare::inBlackJack(static_cast<const BlackJackGameState&>(state), own.id);
}

int64_t BlackJackLedger::chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const {
    if (state.phase < BlackJackPhase::dealing)
        return 0;
    const auto result = state.getscoreHand(own.id);
    // The win is already recorded, but the room hasn't paid it yet.
    if (result && state.phase >= BlackJackPhase::winners)
        return certainShare(state, own);
    const auto& hand = static_cast<const BlackJackHand&>(own);
    // The insurance is paid or lost as soon as the dealer has checked the hidden card.
    const bool isInsured = hand.getInsuranceStatus(0) == EInsuranceStatus::INSURED &&
                           (state.phase == BlackJackPhase::insurance || state.phase == BlackJackPhase::peek);
    int64_t bets = isInsured ? own.getBetAmount(0) / 2 : 0;
    for (int64_t set = 0; set < static_cast<int64_t>(own.cardSets.size()); ++set) {
        const bool isLost = result && result->getBetAmount(set) == 0;
        addChipsTo(bets, isLost ? 0 : own.getBetAmount(set));
    }
    const bool isDealerDone = state.phase >= BlackJackPhase::dealerBust;
    return isDealerDone ? std::min(bets, certainShare(state, own)) : bets;
}

TableLedger::Outcome BlackJackLedger::winUnseen(int64_t amount) const {
    return {.won = amount, .xp = winXp, .source = ECurrencySource::BLACKJACK_HAND};
}

std::vector<TableLedger::Outcome> BlackJackLedger::settle(const VADGameStateClass& state, const VADHandClass& own) {
    std::vector<Outcome> outcomes;
    const auto scoreHand = state.getscoreHand(own.id);
    const auto earlier = std::exchange(lastBets, {});
    for (size_t set = 0; set < own.cardSets.size(); ++set) {
        const auto index = static_cast<int64_t>(set);
        const Bet bet{own.getBetState(index), own.getBetAmount(index)};
        lastBets.push_back(bet);
        const Bet before = set < earlier.size() ? earlier[set] : Bet{};
        if (bet.state == ActionType::BUST && before.state != ActionType::BUST && before.amount > 0)
            outcomes.push_back({.lost = before.amount});
        if (!scoreHand || bet.amount < 1)
            continue;
        // Record each set in the phase that shows its outcome.
        const StatusText outcome{static_cast<int32_t>(scoreHand->getBetState(index))};
        if (BlackJackHand::getPhaseOfOutcome(outcome) != state.phase)
            continue;
        const bool isLoss = state.phase == BlackJackPhase::losers;
        const bool isWin = state.phase == BlackJackPhase::winners;
        outcomes.push_back({.won = isLoss ? 0 : scoreHand->getBetAmount(index),
                            .lost = isLoss ? bet.amount : 0,
                            .xp = isLoss  ? lossXp
                                  : isWin ? winXp
                                          : pushXp,
                            .source = ECurrencySource::BLACKJACK_HAND});
    }
    return outcomes;
}
