#include "Classes/rooms/CertainShare.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/rooms/SitNGoConfig.h"

namespace {

using ActionType = VADHandClass::ActionType;
using StatusText = VADHandClass::StatusText;
using HandPtr = std::shared_ptr<VADHandClass>;
using HandList = VADGameStateClass::HandList;

constexpr int fullBoard = 5;
// The lowest rank of the cards that can be part of a blackjack: tens, face cards and aces.
constexpr int lowestTen = 10;

bool isPokerHandRunning(const VADGameStateClass& state) {
    return state.phase >= PokerPhase::betting && state.phase <= PokerPhase::showdown;
}

// Returns the hands that can still win the pot.
HandList getPlaying(const VADGameStateClass& state) {
    HandList playing = state.getPlayerHandList();
    std::erase_if(playing, [](const HandPtr& hand) { return hand->getNumCards(0) == 0 || hand->hasFolded(); });
    return playing;
}

bool areCardsOpen(const HandList& hands) {
    return std::ranges::all_of(hands, [](const HandPtr& hand) {
        return std::ranges::all_of(hand->cardSets[0], [](const auto& card) { return card->faceUpPublic; });
    });
}

// Returns the claims of these hands to the pot, or an empty list until the whole board and all hands are open.
std::vector<PotClaim> getOpenClaims(const PokerGameState& state, const HandList& playing) {
    const HandPtr board = state.getHandById(VADHandClass::boardId);
    if (!board || board->getNumCards(0) < fullBoard || !areCardsOpen(playing))
        return {};
    std::vector<PotClaim> claims;
    for (const HandPtr& hand : playing) {
        if (auto claim = getPotClaim(static_cast<const PokerHand&>(*hand), *board))
            claims.push_back(std::move(*claim));
    }
    return claims;
}

// Functions for Blackjack

// Returns whether the dealer has drawn their last card and nobody has been told a result yet.
bool isDealerDone(const BlackJackGameState& state) {
    constexpr int32_t phases[] = {BlackJackPhase::dealerBust, BlackJackPhase::afterDealerBust,
                                  BlackJackPhase::settling};
    return std::ranges::count(phases, state.phase) > 0;
}

// Returns the chips that the player still gets for a known result. Each kind of outcome is paid in its own phase, so
// some of the player's card sets may be paid already.
int64_t getUnpaidResult(const BlackJackGameState& state, const VADHandClass& result) {
    int64_t due = 0;
    for (int64_t set = 0; set < std::ssize(result.cardSets); ++set) {
        const StatusText outcome{static_cast<int32_t>(result.getBetState(set))};
        if (state.phase <= BlackJackHand::getPhaseOfOutcome(outcome))
            addChipsTo(due, result.getBetAmount(set));
    }
    return due;
}

int64_t getExpectedResult(const BlackJackHand& own, int dealerSum, bool isDealersBlackjack) {
    int64_t due = 0;
    for (int64_t set = 0; set < std::ssize(own.cardSets); ++set)
        addChipsTo(due, own.getResult(set, dealerSum, isDealersBlackjack).amount);
    return due;
}

// Returns whether the dealer may have a blackjack, as far as the players know. With an ace or a ten, the dealer checks
// the other card before the players act.
bool mayDealerHaveBlackjack(const BlackJackGameState& state, const BlackJackHand& dealer) {
    const auto& cards = dealer.cardSets[0];
    if (cards.size() != 2)
        return cards.size() < 2;
    if (cards[1]->faceUpPublic)
        return dealer.isBlackjackAtSetIndex(0);
    const bool havePlayersActed = std::ranges::any_of(state.getPlayerHandList(), [](const HandPtr& hand) {
        return std::ranges::any_of(hand->betStates, [](ActionType action) {
            return action == ActionType::STAND || action == ActionType::DOUBLEDOWN || action == ActionType::BUST;
        });
    });
    const bool areTurnsOn = state.phase >= BlackJackPhase::turn && state.phase <= BlackJackPhase::afterBust;
    return VadCardClass::getRankFromId(cards[0]->id) >= lowestTen && !areTurnsOn && !havePlayersActed;
}

} // namespace

int64_t CertainShare::PokerShare::total() const {
    return std::accumulate(fromBets.begin(), fromBets.end(), fromPot,
                           [](int64_t sum, const auto& bet) { return addChips(sum, bet.second); });
}

CertainShare::PokerShare CertainShare::inPoker(const PokerGameState& state, int64_t handId) {
    const HandPtr own = state.getHandById(handId);
    const HandPtr pot = state.getHandById(VADHandClass::potId);
    const HandList playing = getPlaying(state);
    if (!isPokerHandRunning(state) || !pot || !std::ranges::count(playing, own))
        return {};

    PokerShare share;
    if (playing.size() == 1) {
        share.isDecided = true;
        share.fromPot = pot->balance;
        for (const HandPtr& hand : state.getPlayerHandList())
            share.fromBets[hand->id] = hand->getBetAmount(0);
        return share;
    }

    if (auto claims = getOpenClaims(state, playing); !claims.empty()) {
        share.isDecided = true;
        const auto payments = sharePot(claims, pot->balance);
        for (const PotPayment& payment : payments)
            share.fromPot += payment.handId == handId ? payment.amount : 0;
        share.claimsOfOthers = getClaimsWithout(handId, payments);
        return share;
    }

    int64_t reach = 0;
    for (const HandPtr& other : playing) {
        if (other != own)
            reach = std::max(reach, addChips(other->totalBet, other->balance));
    }
    // `reach` is the most that any other player can bet in this hand. They can't win the part of a bet above it, so the
    // player is certain to get that part. This includes the bets of players who have folded since.
    for (const HandPtr& hand : state.getPlayerHandList()) {
        const int64_t above = std::max<int64_t>(std::min(hand->totalBet, own->totalBet) - reach, 0);
        const int64_t inFront = std::min(above, hand->getBetAmount(0));
        share.fromBets[hand->id] = inFront;
        share.fromPot += above - inFront;
    }
    share.fromPot = std::min(share.fromPot, pot->balance);
    return share;
}

int64_t CertainShare::inTeenPatti(const TeenPattiGameState& state, int64_t handId) {
    const HandPtr own = state.getHandById(handId);
    const HandPtr pot = state.getHandById(VADHandClass::potId);
    const HandList playing = getPlaying(state);
    if (state.phase < TeenPattiPhase::bootCollected || state.phase > TeenPattiPhase::settling || !pot ||
        !std::ranges::count(playing, own))
        return 0;
    if (playing.size() == 1)
        return pot->balance;
    if (state.phase != TeenPattiPhase::settling || !areCardsOpen(playing))
        return 0;

    const auto rules = std::make_shared<TeenPattiGameState>(state);
    std::vector<int64_t> scores;
    for (const HandPtr& hand : playing)
        scores.push_back(TeenPattiScoreCalculator::getScoreForCardList(hand->cardSets[0], rules)->scores[0]);
    HandList winners;
    for (size_t i = 0; i < playing.size(); ++i) {
        if (std::ranges::none_of(scores, [&](int64_t score) { return state.beats(score, scores[i]); }))
            winners.push_back(playing[i]);
    }
    return state.getShareOfPot(*own, winners);
}

int64_t CertainShare::inBlackJack(const BlackJackGameState& state, int64_t handId) {
    const auto own = std::dynamic_pointer_cast<BlackJackHand>(state.getHandById(handId));
    const auto dealer = std::dynamic_pointer_cast<BlackJackHand>(state.getHandById(VADHandClass::dealerId));
    if (!own)
        return 0;
    // The player can still take the bet back.
    if (state.phase == BlackJackPhase::betting)
        return own->getBetAmount(0);
    if (const auto result = state.getscoreHand(handId))
        return getUnpaidResult(state, *result);
    if (!dealer || state.phase < BlackJackPhase::dealt)
        return 0;
    if (isDealerDone(state))
        return getExpectedResult(*own, dealer->getBestSum(0), dealer->isBlackjackAtSetIndex(0));
    // Assume the worst that can still happen.
    const int64_t against21 = getExpectedResult(*own, 21, false);
    return mayDealerHaveBlackjack(state, *dealer) ? std::min(against21, getExpectedResult(*own, 21, true)) : against21;
}

int32_t CertainShare::getPlaceOnLeaving(const VADGameStateClass& state, int64_t handId) {
    HandList left = state.getPlayerHandList();
    // A player who is all-in has no chips either, but isn't out yet.
    std::erase_if(left, [&](const HandPtr& hand) {
        return hand->balance < 1 && (!isPokerHandRunning(state) || hand->totalBet < 1);
    });
    const bool isIn = std::ranges::count(left, state.getHandById(handId)) > 0;
    return isIn ? static_cast<int32_t>(left.size()) : 0;
}

int64_t CertainShare::inTournament(const VADGameStateClass& state, int64_t handId, const SitNGoConfig& tournament) {
    const int32_t place = getPlaceOnLeaving(state, handId);
    return place < 1 || state.phase < PokerPhase::locked ? 0 : tournament.getPrize(place);
}
