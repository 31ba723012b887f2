#include "Classes/table/BlackJackLedger.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/Phases.h"

namespace {

constexpr int32_t dealerPlays[] = {BlackJackPhase::dealerBust, BlackJackPhase::afterDealerBust,
                                   BlackJackPhase::settling};

using StatusText = VADHandClass::StatusText;

// The results are out, and paid one kind after the other.
int64_t getUnpaidResult(const VADGameStateClass& state, const VADHandClass& result) {
    const bool winsUnpaid = state.phase == BlackJackPhase::losers || state.phase == BlackJackPhase::winners;
    const bool pushesUnpaid =
        winsUnpaid || state.phase == BlackJackPhase::winnersPaid || state.phase == BlackJackPhase::pushes;
    int64_t due = 0;
    for (size_t set = 0; set < result.cardSets.size(); ++set) {
        const auto index = static_cast<int64_t>(set);
        const StatusText outcome{static_cast<int32_t>(result.getBetState(index))};
        const bool isWin = outcome == StatusText::BJ_WINBYBLACKJACK || outcome == StatusText::BJ_WIN;
        const bool isReturn = outcome == StatusText::BJ_INSURANCE_RETURNED || outcome == StatusText::BJ_PUSH;
        if ((isWin && winsUnpaid) || (isReturn && pushesUnpaid))
            due += result.getBetAmount(index);
    }
    return due;
}

// The dealer still plays: as if he stood now.
int64_t getExpectedResult(const VADGameStateClass& state, const VADHandClass& hand) {
    const auto dealer = std::dynamic_pointer_cast<BlackJackHand>(state.getHandById(VADHandClass::dealerId));
    const auto* own = dynamic_cast<const BlackJackHand*>(&hand);
    if (!std::ranges::count(dealerPlays, state.phase) || !dealer || !own)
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
            due += dealerHasBlackjack ? bet : bet * 5 / 2;
        else if (dealerHasBlackjack)
            due += own->getInsuranceStatus(set) == EInsuranceStatus::INSURED ? bet : 0;
        else if (dealerTotal > 21 || total > dealerTotal)
            due += 2 * bet;
        else if (total == dealerTotal)
            due += bet;
    }
    return due;
}

} // namespace

int64_t BlackJackLedger::chipsOnLeaving(const VADGameStateClass& state, const VADHandClass& own) {
    const auto result = state.getscoreHand(own.id);
    return own.balance + (result ? getUnpaidResult(state, *result) : getExpectedResult(state, own));
}
