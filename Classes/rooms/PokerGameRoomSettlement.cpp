/*
 * Settles a finished hand: the hands still in play are scored, the pot is divided among them and
 * the table enters the result phase. settle() passes the claims from scoreRemainingHands() to
 * payPots(), which has pay() book each payment. Scoring must come first, because pay() adds
 * winnings to the score hands that it creates.
 */
#include "Classes/cards/Chips.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/rooms/PokerPot.h"
#include "Classes/rooms/ResultTime.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"

bool PokerGameRoom::settle() {
    stamp();
    roomStats->onRoundOver();

    payPots(scoreRemainingHands());
    waitTime = getResultTime(state());
    roomStats->onMoneyDistributionComplete(*this, gameState);

    state().phase = PokerPhase::result;
    setRoomRankingsAtRoundEnd();
    // Tell players who are out their place together with the result, since they may leave at once.
    bankruptcyNoticePending = bankruptcyNoticePending || isTournamentMode();
    return true;
}

std::vector<PotClaim> PokerGameRoom::scoreRemainingHands() {
    std::vector<PotClaim> claims;
    const auto board = state().getHandById(VADHandClass::boardId);
    for (const auto& hand : state().hands) {
        // Ids below 1 are the table's own hands, such as the board and the pot, which can't win.
        auto claim = hand->id < 1 || hand->hasFolded() ? std::nullopt
                                                       : getPotClaim(static_cast<const PokerHand&>(*hand), *board);
        if (!claim)
            continue;
        const auto scoreHand = state().addScoreHand(hand->id);
        scoreHand->scores[0] = claim->score;
        scoreHand->statusText = claim->best->statusText;
        scoreHand->cardSets[0] = claim->best->cardSets[0];
        hand->scores[0] = claim->score;
        claims.push_back(std::move(*claim));
    }
    return claims;
}

void PokerGameRoom::payPots(std::vector<PotClaim> claims) {
    using EKind = PotPayment::EKind;
    const double keptShare = config.rake_enabled ? (100.0 - config.getRakePercentFromVector(minBuyIn)) / 100 : 1;
    const auto pot = state().getHandById(VADHandClass::potId);
    // sharePot() also sorts the claims and lowers their maxWinAmount. The loop further down copies
    // these reduced amounts back to the hands.
    for (const auto& [handId, amount, kind, score] : sharePot(claims, pot->balance)) {
        pot->balance -= amount;
        if (pot->balance < 0)
            ServerLog::log(LOGLEVEL::ERROR, "pot money negative!");
        const bool isRaked = kind == EKind::CONTESTED && amount >= 1 && keptShare < 1;
        // The cast drops fractions: with 5 percent rake, a payment of 101 gives the player 95. The
        // pot still loses the full 101.
        pay(*state().getHandById(handId),
            isRaked ? static_cast<int64_t>(keptShare * static_cast<double>(amount)) : amount);
        if (kind == EKind::UNCONTESTED)
            state().getscoreHand(handId)->statusText = VADHandClass::StatusText::POKER_REMAINING;
    }
    for (const PotClaim& claim : claims)
        static_cast<PokerHand&>(*state().getHandById(claim.handId)).maxWinAmount = claim.maxWinAmount;
    pot->balance = std::max<int64_t>(pot->balance, 0);
}

void PokerGameRoom::pay(VADHandClass& hand, int64_t amount) {
    applyDeltaToHandAndClientInfo(hand.id, amount);
    addChipsTo(state().getscoreHand(hand.id)->balance, amount);
    // sharePot() also returns payments of 0 chips, which don't count as a win.
    if (amount >= 1)
        updateRecordOnPlayerWin(hand.id, amount);
}
