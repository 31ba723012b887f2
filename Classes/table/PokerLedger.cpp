#include "Classes/table/PokerLedger.h"

#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/PokerGameState.h"
#include "app_core/settings/EConnectionMode.h"

namespace {

// XP for winning a pot at an online table.
constexpr int64_t onlineWinXp = 3;
// XP for winning a pot at an offline table.
constexpr int64_t offlineWinXp = 1;
// XP for losing a hand at an online table. Offline, a loss earns none.
constexpr int64_t onlineLossXp = 1;

} // namespace

std::vector<TableLedger::Outcome> PokerLedger::settle(const VADGameStateClass& state, const VADHandClass& own) {
    const auto hasWon = [](const auto& result) { return result && result->balance > 0; };
    if (state.phase != PokerPhase::result || std::ranges::none_of(state.scoreHands, hasWon))
        return {};
    // The player has no cards, since they returned to the table while this hand was being played. So they haven't lost
    // it.
    if (own.hasFolded() && own.getNumCards(0) == 0)
        return {};
    const bool isOnline = visit.mode != EConnectionMode::OFFLINE;
    const auto result = state.getscoreHand(own.id);
    if (!hasWon(result))
        return {{.lost = own.totalBet, .xp = isOnline ? onlineLossXp : 0, .source = ECurrencySource::POKER_LOOSE}};

    // A pot that was won because everybody else folded earns XP only if a bet made them fold.
    const bool earnsXp =
        result->statusText != VADHandClass::StatusText::POKER_REMAINING || state.getNumberOfPotentialBetters() == 1;
    const int64_t xp = isOnline ? onlineWinXp : offlineWinXp;
    return {{.won = result->balance, .xp = earnsXp ? xp : 0, .source = ECurrencySource::POKER_POT_WIN}};
}

TableLedger::Outcome PokerLedger::winUnseen(int64_t amount) const {
    return {.won = amount,
            .xp = visit.mode == EConnectionMode::OFFLINE ? offlineWinXp : onlineWinXp,
            .source = ECurrencySource::POKER_POT_WIN};
}

int64_t PokerLedger::certainShare(const VADGameStateClass& state, const VADHandClass& own) const {
    return CertainShare::inPoker(static_cast<const PokerGameState&>(state), own.id).total();
}

int64_t PokerLedger::chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const {
    if (state.phase < PokerPhase::betting || state.phase > PokerPhase::showdown || own.hasFolded())
        return 0;
    const auto share = CertainShare::inPoker(static_cast<const PokerGameState&>(state), own.id);
    return share.isDecided ? std::min(own.totalBet, share.total()) : own.totalBet;
}
