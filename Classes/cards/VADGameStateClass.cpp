/*
 * Tracks who can act, who sits where, and which cards are open or back in the deck. Players and
 * table parts share one list, so questions about players filter by id. Turn and dealer move
 * through that list in its current order and wrap at the end. For that order to follow the seats,
 * setPositionIndexes must run before sortWithTableIdx, and both before a dealer or turn is picked.
 */
#include "Classes/cards/VADGameStateClass.h"

#include "Classes/cards/TableTime.h"
#include "engine/core/Core.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

// For sums of stacks and bets, which can exceed 64 bits.
__extension__ using WideAmount = __int128;

bool isPlayer(const HandPtr& hand) {
    return hand->id > 0;
}

// A folded hand still counts, because FOLD isn't SIT_OUT. So does a hand without sets, whose state
// reads as NONE.
bool playsThisRound(const HandPtr& hand) {
    return isPlayer(hand) && hand->getBetState(0) != VadBetActionClass::ActionType::SIT_OUT;
}

HandPtr firstOrNull(const VADGameStateClass::HandList& hands, auto condition) {
    const auto found = std::ranges::find_if(hands, condition);
    return found == hands.end() ? nullptr : *found;
}

auto hasId(int64_t id) {
    return [id](const HandPtr& hand) { return hand->id == id; };
}

} // namespace

VADGameStateClass::VADGameStateClass(int seats, int64_t smallBlindOrBootAmount, int64_t minimumBuyIn,
                                     int64_t maximumBuyIn, int64_t turnTimeout)
    : numberOfSeats(seats), smallBlindOrBoot(smallBlindOrBootAmount), betTimeout(turnTimeout), minBuyIn(minimumBuyIn),
      maxBuyIn(maximumBuyIn) {}

int VADGameStateClass::getNumberOfPotentialBetters() const {
    // getNumCards(0) runs before the check for a player and throws for a hand without sets, so
    // table parts need a set here too.
    return static_cast<int>(std::ranges::count_if(hands, [](const HandPtr& hand) {
        return hand->getNumCards(0) > 0 && isPlayer(hand) && !hand->hasFolded() && hand->balance > 0;
    }));
}

bool VADGameStateClass::shouldHeighlightTurn() const {
    return false;
}

bool VADGameStateClass::isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const {
    return card.faceUpPublic || (card.faceUpOwner && hand.id == participantId);
}

void VADGameStateClass::initializeDeck() {
    HandPtr deck = getHandById(VADHandClass::deckId);
    if (!deck)
        deck = addHand(VADHandClass::deckId, false);
    // Filling set 0 would throw if the deck had no sets. Further sets are dropped, along with
    // their cards.
    deck->setNumberOfCardSets(1);
    deck->initializeHandWithFullDeck(true, 0);
}

HandPtr VADGameStateClass::addHand(int64_t id, bool isBot) {
    return hands.emplace_back(std::make_shared<VADHandClass>(id, isBot));
}

HandPtr VADGameStateClass::addScoreHand(int64_t id) {
    return scoreHands.emplace_back(std::make_shared<VADHandClass>(id, false));
}

void VADGameStateClass::rotateTurn(bool) {
    if (hands.empty())
        return;

    // If a player has split their cards into several sets, they play all of them before the turn moves on.
    const auto holder = std::ranges::find_if(hands, hasId(turnHandId));
    // With two sets and turnSetIndex 0, 0 + 1 < 2 holds and the hand goes on with set 1. On the
    // next call, 1 + 1 < 2 fails.
    if (holder != hands.end() && turnSetIndex + 1 < static_cast<int>((*holder)->cardSets.size())) {
        ++turnSetIndex;
        return;
    }

    turnSetIndex = 0;
    const size_t start = holder == hands.end() ? 0 : static_cast<size_t>(holder - hands.begin());
    // Checks the holder last, so a lone player gets the turn again. If nobody plays, turnHandId
    // keeps its value. If the holder has left the list, four hands are checked in the order 1, 2,
    // 3, 0.
    for (size_t step = 1; step <= hands.size(); ++step) {
        const HandPtr& hand = hands[(start + step) % hands.size()];
        if (playsThisRound(hand)) {
            turnHandId = hand->id;
            hand->turnStartTime = tableMillis();
            return;
        }
    }
}

void VADGameStateClass::collectAllToDeckAndFlush() {}

void VADGameStateClass::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder&) {}

bool VADGameStateClass::deserializeFromFlatBuffer(const flatbuffers::Table*) {
    return false;
}

HandPtr VADGameStateClass::getHandById(int64_t id) const {
    return firstOrNull(hands, hasId(id));
}

HandPtr VADGameStateClass::getscoreHand(int64_t id) const {
    return firstOrNull(scoreHands, hasId(id));
}

void VADGameStateClass::removeHandWithId(int64_t id) {
    // Removes duplicates too. turnHandId may still name a removed hand, in which case rotateTurn
    // searches from the front of the list.
    std::erase_if(hands, hasId(id));
}

void VADGameStateClass::removeAllScoreHands() {
    scoreHands.clear();
}

VADGameStateClass::HandList VADGameStateClass::getPlayerHandList() const {
    HandList players;
    players.reserve(hands.size());
    std::ranges::copy_if(hands, std::back_inserter(players), isPlayer);
    return players;
}

int VADGameStateClass::getNumberOfPlayerHands() const {
    return static_cast<int>(std::ranges::count_if(hands, isPlayer));
}

int64_t VADGameStateClass::getNewestTurnStart() const {
    int64_t newest = 0;
    for (const HandPtr& hand : hands)
        newest = std::max(newest, hand->turnStartTime);
    return newest;
}

HandPtr VADGameStateClass::getHandAtTableIndex(int index) const {
    return firstOrNull(hands, [index](const HandPtr& hand) { return hand->tableIndex == index; });
}

HandPtr VADGameStateClass::getHandHavingCard(int cardId) const {
    return firstOrNull(hands, [cardId](const HandPtr& hand) { return hand->getSetIndexOfCard(cardId) != -1; });
}

int VADGameStateClass::getFirstEmptyTableIndex() const {
    for (int seat = 0; seat < numberOfSeats; ++seat) {
        const auto sitsThere = [seat](const HandPtr& hand) { return isPlayer(hand) && hand->tableIndex == seat; };
        if (std::ranges::none_of(hands, sitsThere))
            return seat;
    }
    return -1;
}

int64_t VADGameStateClass::getAverageBalanceOfUsers(bool includeBots) const {
    WideAmount sum = 0;
    int count = 0;
    for (const HandPtr& hand : hands) {
        if (isPlayer(hand) && (includeBots || !hand->isBot)) {
            sum += hand->balance;
            ++count;
        }
    }
    // The fraction is dropped: balances of 100 and 101 give 201 / 2 = 100. An average can't exceed
    // the largest balance, so it fits in 64 bits again.
    return count == 0 ? 0 : static_cast<int64_t>(sum / count);
}

void VADGameStateClass::showAllPlayersCards() {
    for (const HandPtr& hand : hands) {
        if (!isPlayer(hand))
            continue;
        for (const auto& card : hand->cardSets.at(0))
            card->faceUpPublic = true;
    }
}

int VADGameStateClass::getNumberOfNonFoldedHands() const {
    return static_cast<int>(std::ranges::count_if(
        hands, [](const HandPtr& hand) { return isPlayer(hand) && hand->getNumCards(0) > 0 && !hand->hasFolded(); }));
}

void VADGameStateClass::showAllNonFoldedCards() {
    for (const HandPtr& hand : hands) {
        if (!isPlayer(hand) || hand->hasFolded())
            continue;
        for (const auto& card : hand->cardSets.at(0))
            card->faceUpPublic = true;
    }
}

void VADGameStateClass::addRemainingCardsToDeck() {
    const HandPtr deck = getHandById(VADHandClass::deckId);
    if (!deck)
        return;
    std::array<bool, 53> seen{};
    for (const HandPtr& hand : hands) {
        for (const auto& set : hand->cardSets) {
            for (const auto& card : set) {
                // Larger ids would index past the array, whose entry 0 stays unused.
                if (card->id >= 1 && card->id <= 52)
                    seen[static_cast<size_t>(card->id)] = true;
            }
        }
    }
    if (deck->cardSets.empty())
        deck->setNumberOfCardSets(1);
    for (int cardId = 1; cardId <= 52; ++cardId) {
        // The deck's own cards were marked as well, so a second call adds nothing. If the hands
        // hold just 2 and 4, an empty deck becomes 1, 3, 5 and so on up to 52.
        if (!seen[static_cast<size_t>(cardId)])
            deck->addCard(cardId, 0);
    }
}

void VADGameStateClass::takeCardsBackAndShuffle() {
    // Cards in further sets stay where they are. Those sets must be gone before this call, or
    // their cards would exist twice once the deck is refilled.
    for (const HandPtr& hand : hands)
        hand->removeAllCardsInSet(0);
    if (const HandPtr deck = getHandById(VADHandClass::deckId))
        deck->initializeHandWithFullDeck(true, 0);
}

int VADGameStateClass::getPositionIndex(int64_t id) const {
    const HandPtr hand = getHandById(id);
    if (!hand || !isPlayer(hand))
        return -1;
    return hand->tableIndex == -1 ? getFreeSeat() : static_cast<int>(hand->tableIndex);
}

int VADGameStateClass::getFreeSeat() const {
    std::vector<int> freeSeats;
    for (int seat = 0; seat < numberOfSeats; ++seat) {
        // The Blackjack dealer can have a seat number without blocking that seat. Unlike in
        // getFirstEmptyTableIndex, other table parts with the number do block it.
        const auto blocks = [seat](const HandPtr& hand) {
            return hand->tableIndex == seat && hand->id != VADHandClass::dealerId;
        };
        if (std::ranges::none_of(hands, blocks))
            freeSeats.push_back(seat);
    }
    if (freeSeats.empty())
        throw std::out_of_range("VADGameStateClass: no free seat");
    // If seats 1, 3 and 4 are free, a draw of 7 gives 7 % 3 = 1 and thus seat 3.
    return freeSeats[static_cast<size_t>(engine::random31()) % freeSeats.size()];
}

void VADGameStateClass::setPositionIndexes() {
    // Each seat is stored before the next hand is handled, so two new players can't draw the same
    // one. Table parts get -1, whatever they had before.
    for (const HandPtr& hand : hands)
        hand->tableIndex = getPositionIndex(hand->id);
}

void VADGameStateClass::sortWithTableIdx() {
    std::ranges::stable_sort(hands, std::ranges::greater(), [](const HandPtr& hand) { return hand->tableIndex; });
}

void VADGameStateClass::setCurrentTurnToFirstPlayer(bool requireBalance) {
    // The loop must not stop at a match, because the last one counts. If none qualifies,
    // turnHandId stays unchanged.
    for (const HandPtr& hand : hands) {
        if (playsThisRound(hand) && (!requireBalance || hand->balance >= 1))
            turnHandId = hand->id;
    }
    turnSetIndex = 0;
}

void VADGameStateClass::setPlayerTurnNextToDealer() {
    // The cast turns -1 into 65535. A plain -1 would find a hand without a seat, such as the deck.
    const HandPtr dealer = getHandAtTableIndex(static_cast<uint16_t>(dealerTableIndex));
    turnHandId = dealer ? dealer->id : -1;
    rotateTurn(false);
}

void VADGameStateClass::setNextDealer() {
    const auto dealer = std::ranges::find(hands, dealerTableIndex, &VADHandClass::tableIndex);
    const size_t start = dealer == hands.end() ? 0 : static_cast<size_t>(dealer - hands.begin());
    // Ends before it reaches the starting hand again, so the dealer stays if no other player
    // qualifies. With seats 5, 3, 1 and the deck at -1, dealer 1 is followed by 5.
    for (size_t step = 1; step < hands.size(); ++step) {
        const HandPtr& hand = hands[(start + step) % hands.size()];
        if (isPlayer(hand) && !hand->hasFolded()) {
            dealerTableIndex = hand->tableIndex;
            return;
        }
    }
}

bool VADGameStateClass::isBetActionMakingOthersAllIn(int64_t handId, int, int64_t amount, ActionType action) const {
    if (action != ActionType::RAISE && action != ActionType::ALLIN)
        return false;
    const HandPtr acting = getHandById(handId);
    if (!acting)
        return true;
    // The amount comes on top of the existing bet. With 100 bet and 400 more, the target is 500: a
    // player with 350 chips and 150 bet would be all-in, but one with 351 chips would keep a chip,
    // which makes the result false.
    const WideAmount bet = WideAmount{acting->getBetAmount(0)} + amount;
    return std::ranges::none_of(hands, [&](const HandPtr& hand) {
        return hand->id != handId && isPlayer(hand) && !hand->hasFolded() &&
               WideAmount{hand->balance} + hand->getBetAmount(0) > bet;
    });
}
