#include "Classes/table/BlackJackLedger.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/Phases.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

// The dealer has his last card, and nobody was told a result.
constexpr int32_t dealerIsDone[] = {BlackJackPhase::dealerBust, BlackJackPhase::afterDealerBust,
                                    BlackJackPhase::settling};

// What each result brings besides chips, in the phase that tells it.
struct Reward {
    StatusText result;
    int32_t phase;
    int64_t xp;
};
constexpr Reward rewards[] = {
    {StatusText::BJ_WINBYBLACKJACK, BlackJackPhase::winners, 3},
    {StatusText::BJ_WIN, BlackJackPhase::winners, 3},
    {StatusText::BJ_INSURANCE_RETURNED, BlackJackPhase::pushes, 2},
    {StatusText::BJ_PUSH, BlackJackPhase::pushes, 2},
    {StatusText::BJ_LOSE, BlackJackPhase::losers, 1},
};

// The results are out, and paid one kind after the other.
int64_t getUnpaidResult(const VADGameStateClass& state, const VADHandClass& result) {
    const bool winsUnpaid = state.phase == BlackJackPhase::losers || state.phase == BlackJackPhase::winners;
    const bool pushesUnpaid = state.phase >= BlackJackPhase::losers && state.phase <= BlackJackPhase::pushes;
    // Comes last of all.
    const bool insuranceUnpaid = pushesUnpaid || state.phase == BlackJackPhase::clearing;
    int64_t due = 0;
    for (size_t set = 0; set < result.cardSets.size(); ++set) {
        const auto index = static_cast<int64_t>(set);
        const StatusText outcome{static_cast<int32_t>(result.getBetState(index))};
        const bool isWin = outcome == StatusText::BJ_WINBYBLACKJACK || outcome == StatusText::BJ_WIN;
        if ((isWin && winsUnpaid) || (outcome == StatusText::BJ_PUSH && pushesUnpaid) ||
            (outcome == StatusText::BJ_INSURANCE_RETURNED && insuranceUnpaid))
            addChipsTo(due, result.getBetAmount(index));
    }
    return due;
}

// The dealer still plays: as if he stood now.
int64_t getExpectedResult(const VADGameStateClass& state, const VADHandClass& hand) {
    const auto dealer = std::dynamic_pointer_cast<BlackJackHand>(state.getHandById(VADHandClass::dealerId));
    const auto* own = dynamic_cast<const BlackJackHand*>(&hand);
    if (!std::ranges::count(dealerIsDone, state.phase) || !dealer || !own)
        return 0;
    const int dealerTotal = dealer->getBestSum(0);
    const bool dealerHasBlackjack = dealer->isBlackjackAtSetIndex(0);
    int64_t due = 0;
    for (int set = 0; set < static_cast<int>(own->cardSets.size()); ++set) {
        const int total = own->getBestSum(set);
        const int64_t bet = own->getBetAmount(set);
        if (total > 21)
            continue;
        if (own->isBlackjackAtSetIndex(set))
            addChipsTo(due, dealerHasBlackjack ? bet : BlackJackHand::getBlackjackWin(bet));
        else if (dealerHasBlackjack)
            addChipsTo(due, own->getInsuranceStatus(set) == EInsuranceStatus::INSURED ? bet : 0);
        else if (dealerTotal > 21 || total > dealerTotal)
            addChipsTo(due, BlackJackHand::getWin(bet));
        else if (total == dealerTotal)
            addChipsTo(due, bet);
    }
    return due;
}

} // namespace

int64_t BlackJackLedger::chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) {
    // He can still take the bet back.
    return own.balance + (state.phase == BlackJackPhase::betting ? own.getBetAmount(0) : 0);
}

int64_t BlackJackLedger::chipsOnLeaving(const VADGameStateClass& state, const VADHandClass& own) {
    const auto result = state.getscoreHand(own.id);
    return addChips(chipsAtTable(state, own), result ? getUnpaidResult(state, *result) : getExpectedResult(state, own));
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
        const StatusText result{static_cast<int32_t>(scoreHand->getBetState(index))};
        for (const Reward& reward : rewards) {
            if (reward.result != result || reward.phase != state.phase)
                continue;
            const bool isLoss = result == StatusText::BJ_LOSE;
            outcomes.push_back({.won = isLoss ? 0 : scoreHand->getBetAmount(index),
                                .lost = isLoss ? bet.amount : 0,
                                .xp = reward.xp,
                                .source = ECurrencySource::BLACKJACK_HAND});
        }
    }
    return outcomes;
}
