/*
 * Judges the card sets of one hand and converts the hand to and from its FlatBuffers message.
 * Totals come from two sums of the base class, one with aces as one and one with aces as eleven.
 * getResult() weighs them against the dealer's final cards and gives an outcome and an amount, and
 * the outcome selects, through a single table, the phase that pays it.
 */
#include "Classes/rooms/BlackJackHand.h"

#include "Classes/cards/TableMessage.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"

namespace {

using StatusText = VADHandClass::StatusText;

// The outcome of a set that was busted before the dealer played.
constexpr auto busted = static_cast<StatusText>(200);

// The possible outcomes of a set, and the phase that shows them and pays them at its end. If you add a winning outcome,
// also add it to UsersRoomStats.
constexpr std::pair<StatusText, int32_t> outcomes[] = {
    {StatusText::BJ_LOSE, BlackJackPhase::losers},
    {StatusText::BJ_WINBYBLACKJACK, BlackJackPhase::winners},
    {StatusText::BJ_WIN, BlackJackPhase::winners},
    {StatusText::BJ_PUSH, BlackJackPhase::pushes},
    {StatusText::BJ_INSURANCE_RETURNED, BlackJackPhase::pushes},
};

} // namespace

void BlackJackHand::clearAll() {
    insuranceStatuses.clear();
    VADHandClass::clearAll();
}

bool BlackJackHand::isBlackjackAtSetIndex(int64_t set) const {
    return set == 0 && cardSets.size() == 1 && cardSets[0].size() == 2 && getSumA11(0) == 21;
}

// A hand can be split once at most, since afterwards it has more than one set. The balance must
// cover a second bet.
bool BlackJackHand::canSplit(int64_t set) const {
    return set == 0 && cardSets.size() == 1 && cardSets[0].size() == 2 &&
           VadCardClass::getRankFromId(cardSets[0][0]->id) == VadCardClass::getRankFromId(cardSets[0][1]->id) &&
           balance >= getBetAmount(0);
}

int BlackJackHand::getBestSum(int64_t set) const {
    // Only one ace can count eleven, since two would exceed 21.
    const int lowest = getSumA1(set);
    // The sums differ only if there is an ace. Ace and six have a lowest total of 7, so 17 is
    // best. With a ten added the lowest is 17, and 27 would be too much.
    const bool hasAce = getSumA11(set) != lowest;
    return hasAce && lowest + 10 <= 21 ? lowest + 10 : lowest;
}

// For a bet of 100, a blackjack gives back 250, a win 200 and a push 100. Halves are rounded down,
// so a blackjack with 25 gives 62.
BlackJackHand::Result BlackJackHand::getResult(int64_t set, int dealerSum, bool isDealersBlackjack) const {
    const int64_t bet = getBetAmount(set);
    const int sum = getBestSum(set);
    // Checked first, so a busted set loses even if the dealer busts too.
    if (sum > 21)
        return {busted, 0};
    // A blackjack pays three to two.
    if (isBlackjackAtSetIndex(set))
        return isDealersBlackjack ? Result{StatusText::BJ_PUSH, bet}
                                  : Result{StatusText::BJ_WINBYBLACKJACK, addChips(addChips(bet, bet), bet / 2)};
    // Comes before the totals are compared, because a dealer's blackjack also beats a 21 drawn
    // with more cards, which would otherwise be a push.
    if (isDealersBlackjack)
        return getInsuranceStatus(set) == EInsuranceStatus::INSURED ? Result{StatusText::BJ_INSURANCE_RETURNED, bet}
                                                                    : Result{StatusText::BJ_LOSE, 0};
    if (dealerSum > 21 || dealerSum < sum)
        return {StatusText::BJ_WIN, addChips(bet, bet)};
    return dealerSum == sum ? Result{StatusText::BJ_PUSH, bet} : Result{StatusText::BJ_LOSE, 0};
}

int32_t BlackJackHand::getPhaseOfOutcome(StatusText outcome) {
    const auto* found = std::ranges::find(outcomes, outcome, &std::pair<StatusText, int32_t>::first);
    return found == std::end(outcomes) ? -1 : found->second;
}

// Both the bet state and the insurance status are checked, because a player whose time runs out
// gets only the status.
bool BlackJackHand::isAskedForInsurance() const {
    constexpr ActionType answers[] = {ActionType::INSURE, ActionType::DONT_INSURE, ActionType::SIT_OUT};
    return id >= 1 && !std::ranges::count(answers, getBetState(0)) && getInsuranceStatus(0) == EInsuranceStatus::NONE &&
           !isBlackjackAtSetIndex(0);
}

EInsuranceStatus BlackJackHand::getInsuranceStatus(int64_t set) const {
    const auto index = static_cast<size_t>(set);
    return index < insuranceStatuses.size() ? insuranceStatuses[index] : EInsuranceStatus::NONE;
}

void BlackJackHand::setInsuranceStatus(EInsuranceStatus status, int64_t set) {
    const auto index = static_cast<size_t>(set);
    if (index >= insuranceStatuses.size())
        insuranceStatuses.resize(index + 1);
    insuranceStatuses[index] = status;
}

flatbuffers::Offset<FBSBlackJackHand>
BlackJackHand::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // FlatBuffers can't build a vector while a table is open, so the vectors are finished before
    // the table is created.
    const auto sets = serializeCardSets(builder);
    const auto amounts = builder.CreateVector(betAmounts);
    const auto states = serializeBetStates(builder);
    const auto insurances =
        builder.CreateVector(reinterpret_cast<const int32_t*>(insuranceStatuses.data()), insuranceStatuses.size());
    return CreateFBSBlackJackHand(builder, id, tableIndex, balance, turnStartTime, timeoutCount, isBot, sets, amounts,
                                  states, 0, 0, static_cast<int32_t>(statusText), insurances);
}

void BlackJackHand::deserializeFromFlatBuffer(const FBSBlackJackHand* table) {
    readCommonFields(*this, *table);
    // The field is null if the message lacks it. Statuses are appended, so the list must be empty
    // before.
    if (table->insuranceStatuses()) {
        for (const int32_t status : *table->insuranceStatuses())
            insuranceStatuses.push_back(static_cast<EInsuranceStatus>(status));
    }
}
