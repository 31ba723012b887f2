/*
 * Keeps the rules of a betting round: whose turn it is, which bets are allowed, who sees which
 * cards and how the pot is split. The position in the round is just turnHandId, which is looked up
 * in the list of hands whenever a neighbour is needed. Folded hands stay in that list and are
 * skipped, so the seating order survives the whole round. The state can also be written to a
 * message and rebuilt from it.
 */
#include "Classes/cards/TeenPattiGameState.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/TableMessage.h"
#include "Classes/cards/TableTime.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/cards/TeenPattiHand.h"
#include "engine/core/Core.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

TeenPattiHand& asTeenPatti(const HandPtr& hand) {
    return static_cast<TeenPattiHand&>(*hand);
}

// Hands with lower ids stay in the list, but the code below never deals to them, charges them the
// boot or passes them the turn.
bool isInRound(const HandPtr& hand) {
    return hand->id >= 1 && !hand->hasFolded();
}

} // namespace

TeenPattiGameState::TeenPattiGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn,
                                       int64_t maximumBuyIn, int64_t blindBetLimit, int64_t chaalBetLimit,
                                       int64_t potAmountLimit)
    : VADGameStateClass(seats, boot, minimumBuyIn, maximumBuyIn, turnTimeout),
      blindLimit(static_cast<int32_t>(blindBetLimit)), chaalLimit(chaalBetLimit), potLimit(potAmountLimit) {
    gameId = EGameId::TEENPATTI;
}

bool TeenPattiGameState::shouldHeighlightTurn() const {
    return phase == TeenPattiPhase::betting;
}

bool TeenPattiGameState::isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const {
    // Nothing is stored on the cards, so this access ends as soon as the phase changes. Both the
    // viewer and the hand must take part in the side show. In all other cases the base class
    // decides.
    const bool isCompared = phase == TeenPattiPhase::sideShowAccepted || phase == TeenPattiPhase::sideShowDecided;
    const auto takesPart = [this](int64_t id) { return id == turnHandId || id == sideShowHandId; };
    return (isCompared && takesPart(participantId) && takesPart(hand.id)) ||
           VADGameStateClass::isCardOpenTo(participantId, hand, card);
}

HandPtr TeenPattiGameState::addHand(int64_t id, bool isBot) {
    return hands.emplace_back(std::make_shared<TeenPattiHand>(id, isBot));
}

HandPtr TeenPattiGameState::addScoreHand(int64_t id) {
    return scoreHands.emplace_back(std::make_shared<TeenPattiHand>(id, false));
}

std::shared_ptr<TeenPattiHand> TeenPattiGameState::getHand(int64_t handId) const {
    // The cast holds because addHand() and addScoreHand() create only TeenPattiHands. A null
    // pointer stays null.
    return std::static_pointer_cast<TeenPattiHand>(getHandById(handId));
}

size_t TeenPattiGameState::getTurnIndex() const {
    const auto holder = std::ranges::find(hands, turnHandId, &VADHandClass::id);
    // If nobody holds the turn, the callers start their search from index 0.
    return holder == hands.end() ? 0 : static_cast<size_t>(holder - hands.begin());
}

void TeenPattiGameState::rotateTurn(bool) {
    if (hands.empty())
        return;
    turnSetIndex = 0;
    const size_t start = getTurnIndex();
    // With five hands and the turn at index 3, this tries 4, 0, 1 and 2. The holder isn't tried
    // again, so turnHandId stays as it is if nobody else is in the round.
    for (size_t step = 1; step < hands.size(); ++step) {
        const HandPtr& hand = hands[(start + step) % hands.size()];
        if (isInRound(hand)) {
            turnHandId = hand->id;
            break;
        }
    }

    if (const auto hand = getHand(turnHandId)) {
        // A fold is stored in this same bet state. That's why only the hand with the turn is
        // reset: clearing the others would bring folded players back into the round.
        hand->betAmounts.at(0) = 0;
        hand->betStates.at(0) = ActionType::NONE;
        // With a limit of 4, a player who has bet blind four times sees their cards when their
        // next turn starts, and from then on pays the price for seen cards.
        if (hand->blindCount >= blindLimit)
            hand->markSeenAndFlipCards();
        hand->turnStartTime = tableMillis();
    }
}

HandPtr TeenPattiGameState::getPreviousTurnHand() const {
    if (getNumberOfNonFoldedHands() <= 1)
        return nullptr;
    const size_t start = getTurnIndex();
    for (size_t step = 1; step < hands.size(); ++step) {
        // Adding the size first keeps the unsigned index from wrapping below zero. With five
        // hands, start 1 and step 3, the index is (1 + 5 - 3) % 5 = 3.
        const HandPtr& hand = hands[(start + hands.size() - step) % hands.size()];
        if (isInRound(hand))
            return hand;
    }
    return nullptr;
}

void TeenPattiGameState::collectAllToDeckAndFlush() {
    // The cards must be back first, because the removal looks only at the deck.
    takeCardsBackAndShuffle();
    removeRandomCardsFromDeck();
}

void TeenPattiGameState::removeRandomCardsFromDeck() {
    // Remove the ranks that five random draws select. At most five of the ranks 2 to 9 are removed, often fewer, since
    // a rank can be drawn twice and no card has the ranks 0 and 1.
    std::array<bool, 15> isLeftOut{};
    // The draws 7, 3, 7, 0 and 9 remove the ranks 3, 7 and 9. The flags for 10 to 14 are never
    // set, so tens and higher cards always stay in the deck.
    for (int draw = 0; draw < 5; ++draw)
        isLeftOut[static_cast<size_t>(engine::random31() % 10)] = true;
    if (const HandPtr deck = getHandById(VADHandClass::deckId)) {
        std::erase_if(deck->cardSets.at(0), [&](const auto& card) {
            return isLeftOut[static_cast<size_t>(VadCardClass::getRankFromId(card->id))];
        });
    }
}

void TeenPattiGameState::dealBlind(VADHandClass& deck, VADHandClass& hand, int count) {
    for (int i = 0; i < count; ++i)
        hand.drawFrom(deck, 0).setFaceUpOwner(false);
}

void TeenPattiGameState::distribute3Each() {
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (const HandPtr& hand : hands) {
        if (isInRound(hand))
            dealBlind(*deck, *hand, 3);
    }
}

void TeenPattiGameState::resetOnGameStart() {
    const int64_t now = tableMillis();
    // This covers every hand, even folded ones. The bet states, and with them the folds, aren't
    // touched here.
    for (const HandPtr& hand : hands) {
        asTeenPatti(hand).cardsSeen = false;
        asTeenPatti(hand).blindCount = 0;
        hand->turnStartTime = now;
    }
    sideShowHandId = -1;
}

void TeenPattiGameState::placeInitialBetsAndSetTurn() {
    const HandPtr pot = getHandById(VADHandClass::potId);
    for (const HandPtr& hand : hands) {
        if (!isInRound(hand))
            continue;
        addChipsTo(pot->balance, smallBlindOrBoot);
        hand->balance -= smallBlindOrBoot;
        if (hand->tableIndex == dealerTableIndex)
            turnHandId = hand->id;
    }
    // Doubling starts from the boot. After a boot of 10, the first double costs a blind player 20,
    // and a player who has seen their cards 40 at the factor 2.
    currentBet = smallBlindOrBoot;
}

int TeenPattiGameState::getNumberOfPlayersWithCardsSeen(bool includeFolded) const {
    return static_cast<int>(std::ranges::count_if(hands, [includeFolded](const HandPtr& hand) {
        return hand->id >= 1 && asTeenPatti(hand).cardsSeen && (includeFolded || !hand->hasFolded());
    }));
}

bool TeenPattiGameState::canHandDouble(int64_t handId) const {
    const auto hand = getHand(handId);
    if (!hand)
        return false;
    const int64_t factor = hand->cardsSeen ? getSeenFactor() : 1;
    // The factor is on both sides of the limit check, so the limit applies to the stake, while the
    // balance must cover the real price. With a stake of 100, a limit of 200 and the factor 2, the
    // price is 400, which is allowed. From a stake of 200 it would be 800, above the 400
    // permitted.
    const int64_t doubled = currentBet * factor * 2;
    return doubled <= chaalLimit * factor && hand->balance >= doubled;
}

bool TeenPattiGameState::canCallSideShow(int64_t handId) const {
    const auto hand = getHand(handId);
    // The neighbour is counted from the hand that has the turn, not from handId, so the answer is
    // meaningful only for the player whose turn it is.
    const HandPtr previous = getPreviousTurnHand();
    return hand && previous && hand->cardsSeen && asTeenPatti(previous).cardsSeen && hand->balance >= 2 * currentBet;
}

bool TeenPattiGameState::canCallShow(int64_t handId) const {
    const auto hand = getHand(handId);
    return hand && getNumberOfNonFoldedHands() == 2 && hand->balance >= 2 * currentBet;
}

int64_t TeenPattiGameState::getShareOfPot(const VADHandClass& hand, const HandList& winners) const {
    const auto stepsFromDealer = [this](const std::shared_ptr<VADHandClass>& winner) {
        // Counts seats downwards, as the turn does. With five seats and the dealer at seat 2, the
        // seats 1, 0, 4, 3 and 2 get 0, 1, 2, 3 and 4, so the dealer comes last. Adding the number
        // of seats avoids a negative remainder.
        return (dealerTableIndex - winner->tableIndex - 1 + numberOfSeats) % numberOfSeats;
    };
    if (std::ranges::find(winners, hand.id, &VADHandClass::id) == winners.end())
        return 0;
    const int64_t pot = getHandById(VADHandClass::potId)->balance;
    const auto count = static_cast<int64_t>(winners.size());
    const bool isFirst = (*std::ranges::min_element(winners, {}, stepsFromDealer))->id == hand.id;
    // A pot of 100 with three winners gives 34 to the first and 33 to each of the others, so no
    // chip is lost. The pot's balance is read anew in each call, so it must not change until all
    // shares are known.
    return pot / count + (isFirst ? pot % count : 0);
}

bool TeenPattiGameState::hasPotLimitReached() const {
    const HandPtr pot = getHandById(VADHandClass::potId);
    // A pot of exactly potLimit doesn't count yet.
    return pot && pot->balance > potLimit;
}

bool TeenPattiGameState::hasBlindLimitReachedForHand(int64_t handId) const {
    const auto hand = getHand(handId);
    return hand && hand->blindCount >= blindLimit;
}

void TeenPattiGameState::addRemainingCardsToDeck() {
    VADGameStateClass::addRemainingCardsToDeck();
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (const int16_t joker : jokerCardIds) {
        if (deck && !getHandHavingCard(joker))
            deck->addCard(joker, 0);
    }
}

flatbuffers::Offset<FBSTeenPattiGameState>
TeenPattiGameState::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // FlatBuffers can't build a vector or table while another table is under construction, so all
    // nested parts are finished before the state's own table.
    const auto handTables = serializeHands<TeenPattiHand>(builder, hands);
    const auto scoreHandTables = serializeHands<TeenPattiHand>(builder, scoreHands);
    const auto jokers = builder.CreateVector(jokerCardIds);
    return CreateFBSTeenPattiGameState(
        builder, static_cast<int32_t>(gameId), phase, static_cast<int32_t>(dealerTableIndex), turnHandId, turnSetIndex,
        numberOfSeats, currentBet, handTables, scoreHandTables, betTimeout, smallBlindOrBoot, potLimit, blindLimit,
        chaalLimit, sideShowHandId, jokers, static_cast<int32_t>(gameVariation), minBuyIn, maxBuyIn);
}

void TeenPattiGameState::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) {
    builder.Finish(serializeToFlatBuffer(builder));
}

bool TeenPattiGameState::deserializeFromFlatBuffer(const FBSTeenPattiGameState* table) {
    readCommonFields<TeenPattiHand>(*this, *table);
    jokerCardIds.clear();
    if (table->jokerCardIds())
        jokerCardIds.assign(table->jokerCardIds()->begin(), table->jokerCardIds()->end());
    // This needs the hands and joker ids that were read above, since it adds only jokers that no
    // hand holds. The message doesn't contain the deck's cards.
    addRemainingCardsToDeck();

    gameVariation = static_cast<EGameVariation>(table->gameVariation());
    currentBet = table->currentBet();
    potLimit = table->potLimit();
    blindLimit = table->blindLimit();
    chaalLimit = table->chaalLimit();
    sideShowHandId = table->sideShowHandId();
    return true;
}
