#include "Classes/table/TeenPattiLedger.h"

#include "Classes/cards/TeenPattiGameState.h"

namespace {

// Experience for each hand that is named as a winner, also for somebody else's.
constexpr int64_t winXp = 4;

int64_t getWon(const VADGameStateClass& state, int64_t handId) {
    const auto result = state.getscoreHand(handId);
    return result ? result->balance : 0;
}

} // namespace

void TeenPattiLedger::onBuyIn(int64_t amount) {
    TableLedger::onBuyIn(amount);
    chipsOnTheirWay += amount;
}

int64_t TeenPattiLedger::chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) {
    // What the last state and this one don't explain has come from outside.
    const int64_t bet = own.getBetAmount(0);
    const bool isNewPhase = state.phase != lastPhase;
    int64_t expected = lastBalance;
    if (bet != lastBet)
        expected -= bet;
    if (isNewPhase && state.phase == TeenPattiPhase::bootCollected)
        expected -= state.smallBlindOrBoot;
    if (isNewPhase && state.phase == TeenPattiPhase::result)
        expected += getWon(state, own.id);
    if (lastBalance < 0)
        chipsOnTheirWay = 0;
    else
        chipsOnTheirWay -= std::clamp<int64_t>(own.balance - expected, 0, chipsOnTheirWay);

    lastBalance = own.balance;
    lastBet = bet;
    lastPhase = state.phase;
    return own.balance + chipsOnTheirWay;
}

std::vector<TableLedger::Outcome> TeenPattiLedger::settle(const VADGameStateClass& state, const VADHandClass& own) {
    if (state.phase != TeenPattiPhase::result)
        return {};
    using StatusText = VADHandClass::StatusText;
    const auto named = std::ranges::count_if(state.scoreHands, [](const auto& result) {
        return result->balance > 0 && result->statusText != StatusText::NONE &&
               result->statusText != StatusText::POKER_REMAINING;
    });
    return {{.won = getWon(state, own.id),
             .lost = uncountedLoss,
             .xp = winXp * named,
             .source = ECurrencySource::TEENPATTI}};
}
