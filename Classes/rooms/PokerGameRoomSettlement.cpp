#include "Classes/cards/Chips.h"
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"

namespace {

// Milliseconds for which the result is shown, and for each group of winners that was paid.
constexpr double resultTime = 2000;
constexpr double timeForWinners = 3000;

int64_t scoreOf(const std::shared_ptr<PokerHand>& hand) {
    return hand->scores[0];
}

int64_t maxWinAmountOf(const std::shared_ptr<PokerHand>& hand) {
    return hand->maxWinAmount;
}

} // namespace

bool PokerGameRoom::settle() {
    stamp();
    waitTime = resultTime;
    roomStats->onRoundOver();

    PlayerList ranked = scoreRemainingHands();
    std::ranges::stable_sort(ranked, std::ranges::greater(), scoreOf);
    payPots(ranked);
    roomStats->onMoneyDistributionComplete(*this, gameState);

    state().phase = PokerPhase::result;
    setRoomRankingsAtRoundEnd();
    // Who is out hears his place with the result: he may leave at once.
    bankruptcyNoticePending = bankruptcyNoticePending || isTournamentMode();
    return true;
}

PokerGameRoom::PlayerList PokerGameRoom::scoreRemainingHands() {
    PlayerList ranked;
    const auto board = state().getHandById(VADHandClass::boardId);
    for (const auto& hand : state().hands) {
        if (hand->id < 1 || hand->hasFolded())
            continue;
        // Own cards first: of two equal cards the own one is named.
        VADHandClass::CardSet cards = hand->cardSets[0];
        cards.insert(cards.end(), board->cardSets[0].begin(), board->cardSets[0].end());
        const auto result = ScoreCalculator::getScoreForCardList(cards);
        if (!result)
            continue;
        const auto scoreHand = state().addScoreHand(hand->id);
        scoreHand->scores[0] = result->scores[0];
        scoreHand->statusText = result->statusText;
        scoreHand->cardSets[0] = std::move(result->cardSets[0]);
        hand->scores[0] = result->scores[0];
        ranked.push_back(std::static_pointer_cast<PokerHand>(hand));
    }
    return ranked;
}

void PokerGameRoom::payPots(PlayerList& ranked) {
    const auto pot = state().getHandById(VADHandClass::potId);
    for (auto first = ranked.begin(); first != ranked.end();) {
        // Equal hands share what they can win; who can win least is paid first.
        const auto last = std::find_if(first, ranked.end(),
                                       [score = scoreOf(*first)](const auto& hand) { return scoreOf(hand) != score; });
        std::ranges::stable_sort(first, last, std::ranges::less(), maxWinAmountOf);
        payGroup(ranked, first, last);
        first = last;
    }

    // What was raised and matched by nobody who is still here goes to the best hand among those who have put in most:
    // the others had no share in it. Without players the pot waits for the next hand.
    const auto claim = [](const auto& hand) { return std::pair(hand->totalBet, scoreOf(hand)); };
    const auto best = std::ranges::max_element(ranked.rbegin(), ranked.rend(), std::ranges::less(), claim);
    if (best != ranked.rend() && pot->balance > 0) {
        const int64_t rest = pot->balance;
        pot->balance = 0;
        pay(**best, rest);
    }
    pot->balance = std::max<int64_t>(pot->balance, 0);
}

void PokerGameRoom::payGroup(PlayerList& ranked, PlayerList::iterator first, PlayerList::iterator last) {
    const auto pot = state().getHandById(VADHandClass::potId);
    const bool uncontested =
        last - first == 1 && std::none_of(last, ranked.end(), [](const auto& hand) { return hand->maxWinAmount >= 1; });
    const double keptShare =
        config.rake_enabled && !uncontested ? (100.0 - config.getRakePercentFromVector(minBuyIn)) / 100 : 1;

    bool paidAnybody = false;
    for (auto member = first; member != last; ++member) {
        const int64_t share = (*member)->maxWinAmount / (last - member);
        applyDeltaToHandAndClientInfo(VADHandClass::potId, -share);
        if (pot->balance < 0)
            ServerLog::log(LOGLEVEL::ERROR, "pot money negative!");

        const int64_t payout =
            share >= 1 && keptShare < 1 ? static_cast<int64_t>(keptShare * static_cast<double>(share)) : share;
        pay(**member, payout);
        if (uncontested)
            state().getscoreHand((*member)->id)->statusText = VADHandClass::StatusText::POKER_REMAINING;
        paidAnybody = paidAnybody || share != 0;
        for (const auto& hand : ranked)
            hand->maxWinAmount = std::max<int64_t>(hand->maxWinAmount - share, 0);
    }
    if (paidAnybody)
        waitTime += timeForWinners;
}

void PokerGameRoom::pay(VADHandClass& hand, int64_t amount) {
    applyDeltaToHandAndClientInfo(hand.id, amount);
    addChipsTo(state().getscoreHand(hand.id)->balance, amount);
    if (amount >= 1)
        updateRecordOnPlayerWin(hand.id, amount);
}
