#include "Classes/table/TeenPattiLedger.h"

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/rooms/CertainShare.h"

namespace {

// After a round, the player gets this XP for each winning hand that the result names, including those of other players.
constexpr int64_t winXp = 4;

int64_t getWon(const VADGameStateClass& state, int64_t handId) {
    const auto result = state.getscoreHand(handId);
    return result ? result->balance : 0;
}

// Returns whether a round is running: the boot (the ante) has been collected, but nobody has been paid yet.
bool isPlaying(const VADGameStateClass& state) {
    return state.phase >= TeenPattiPhase::bootCollected && state.phase <= TeenPattiPhase::settling;
}

} // namespace

void TeenPattiLedger::onBuyIn(int64_t amount) {
    TableLedger::onBuyIn(amount);
    chipsOnTheirWay += amount;
    chipsAtRoundStart += amount;
}

int64_t TeenPattiLedger::chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) {
    if (lastBalance < 0) {
        chipsOnTheirWay = 0;
    } else if (isBack) {
        // The connection was lost and is back. If the server hasn't received the buy-in by now, it never will. The
        // player may also have won or lost chips meanwhile, so count the buy-in as received if the balance has risen by
        // more than half of it.
        if (own.balance - lastBalance <= chipsOnTheirWay / 2)
            onBuyIn(-chipsOnTheirWay);
        chipsOnTheirWay = 0;
    } else {
        findBoughtChips(state, own);
    }
    lastBalance = own.balance;
    lastBet = own.getBetAmount(0);
    lastPhase = state.phase;
    const int64_t chips = own.balance + chipsOnTheirWay;
    if (!isPlaying(state))
        chipsAtRoundStart = chips;
    return chips;
}

void TeenPattiLedger::findBoughtChips(const VADGameStateClass& state, const VADHandClass& own) {
    // Compute the balance that follows from the last state, the player's bet and their win. If they have more than
    // that, the rest comes from a buy-in.
    const int64_t bet = own.getBetAmount(0);
    const bool isNewPhase = state.phase != lastPhase;
    int64_t expected = lastBalance;
    if (bet != lastBet)
        expected -= bet;
    if (isNewPhase && state.phase == TeenPattiPhase::bootCollected)
        expected -= state.smallBlindOrBoot;
    if (isNewPhase && state.phase == TeenPattiPhase::result)
        expected += getWon(state, own.id);
    chipsOnTheirWay -= std::clamp<int64_t>(own.balance - expected, 0, chipsOnTheirWay);
}

int64_t TeenPattiLedger::certainShare(const VADGameStateClass& state, const VADHandClass& own) const {
    return CertainShare::inTeenPatti(static_cast<const TeenPattiGameState&>(state), own.id);
}

int64_t TeenPattiLedger::chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const {
    if (!isPlaying(state) || own.hasFolded())
        return 0;
    const int64_t bets = chipsAtRoundStart - own.balance - chipsOnTheirWay;
    // While settling, the winner is already decided, so the player can't get more than their share.
    return state.phase == TeenPattiPhase::settling ? std::min(bets, certainShare(state, own)) : bets;
}

TableLedger::Outcome TeenPattiLedger::winUnseen(int64_t amount) const {
    return {.won = amount, .lost = uncountedLoss, .xp = winXp, .source = ECurrencySource::TEENPATTI};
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
