/*
 * Keeps the rules of a poker table: who deals, who posts blinds, who acts next, which cards come
 * out and how much each hand can win. For a new hand, setNextDealer() must run before
 * placeInitialBetsAndSetTurn(), because it compares with the last big blind, which the latter
 * overwrites, and chooses the dealer's seat that the latter reads. The dealer is remembered by
 * seat and the other roles by hand id, since places in the list change when players come and go.
 */
#include "Classes/rooms/PokerGameState.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/TableMessage.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/server/schemas/PokerGameState_generated.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;
using HandList = VADGameStateClass::HandList;

// The cast is valid because addHand() and addScoreHand() create only PokerHands.
PokerHand& asPoker(const HandPtr& hand) {
    return static_cast<PokerHand&>(*hand);
}

// A player who is short posts what is left: with 30 chips and a blind of 50, the bet is 30 and the
// hand is all-in. A balance that equals the blind also ends all-in.
void postBlind(VADHandClass& hand, int64_t blind) {
    const int64_t amount = std::min(blind, hand.balance);
    hand.balance -= amount;
    hand.betAmounts[0] = amount;
    addChipsTo(hand.totalBet, amount);
    if (hand.balance == 0)
        hand.betStates[0] = VadBetActionClass::ActionType::ALLIN;
}

// Returns the list index of the first player after this seat. The seat itself may be empty.
size_t getPlaceAfterSeat(const HandList& players, int64_t seat) {
    // The list runs from the highest seat down, so the first lower seat is the next player. With
    // seats 7, 4 and 2, seat 5 gives place 1, and seat 2 wraps round to place 0.
    const auto next = std::ranges::find_if(players, [seat](const HandPtr& hand) { return hand->tableIndex < seat; });
    return next == players.end() ? 0 : static_cast<size_t>(next - players.begin());
}

struct Blinds {
    size_t small;
    size_t big;
};

// Returns who posts the blinds, as indexes of the list of players. With two players, the dealer posts the small blind.
Blinds getPlacesOfBlinds(size_t players, size_t dealer) {
    // With three players and the dealer at place 2, the blinds are at 0 and 1. With two and the
    // dealer at 1, they are at 1 and 0. The list must not be empty, since its size is the divisor.
    const size_t small = players > 2 ? (dealer + 1) % players : dealer;
    return {small, (small + 1) % players};
}

} // namespace

PokerGameState::PokerGameState(int seats, int64_t smallBlind, int64_t minimumBuyIn, int64_t maximumBuyIn,
                               int64_t turnTimeout)
    : VADGameStateClass(seats, smallBlind, minimumBuyIn, maximumBuyIn, turnTimeout) {
    gameId = EGameId::POKER;
}

bool PokerGameState::shouldHeighlightTurn() const {
    return phase == PokerPhase::betting;
}

HandPtr PokerGameState::addHand(int64_t id, bool isBot) {
    return hands.emplace_back(std::make_shared<PokerHand>(id, isBot));
}

HandPtr PokerGameState::addScoreHand(int64_t id) {
    return scoreHands.emplace_back(std::make_shared<PokerHand>(id, false));
}

// A player who is all-in has no balance left and so gets no further turn, though the hand stays in
// play.
bool PokerGameState::canBet(const VADHandClass& hand) const {
    return hand.id >= 1 && hand.balance >= 1 && !hand.hasFolded();
}

void PokerGameState::giveTurnTo(VADHandClass& hand) {
    turnHandId = hand.id;
    hand.turnStartTime = tableMillis();
    hand.betStates.at(0) = ActionType::NONE;
}

void PokerGameState::rotateTurn(bool) {
    if (hands.empty())
        return;
    turnSetIndex = 0;
    const auto holder = std::ranges::find(hands, turnHandId, &VADHandClass::id);
    const size_t start = holder == hands.end() ? 0 : static_cast<size_t>(holder - hands.begin());
    // Starting at step 1 leaves out the present holder. From place 2 of 4, the order is 3, 0, 1.
    // The table's own hands are passed over by canBet().
    for (size_t step = 1; step < hands.size(); ++step) {
        const HandPtr& hand = hands[(start + step) % hands.size()];
        if (canBet(*hand)) {
            giveTurnTo(*hand);
            return;
        }
    }
    // Nobody else can act, so the turn stays, and its time isn't restarted.
    if (holder != hands.end())
        (*holder)->betStates.at(0) = ActionType::NONE;
}

void PokerGameState::resetPlayerTurnNextToDealer() {
    HandList players = getPlayerHandList();
    // Filtering comes first, so that the search by seat can only find a hand able to act. If the
    // dealer can bet, they come last, as only lower seats count as next. The list is a copy, so
    // the table's hands stay.
    std::erase_if(players, [this](const HandPtr& hand) { return !canBet(*hand); });
    if (!players.empty())
        giveTurnTo(*players[getPlaceAfterSeat(players, dealerTableIndex)]);
}

void PokerGameState::collectAllToDeckAndFlush() {
    takeCardsBackAndShuffle();
}

HandList PokerGameState::getPlayersInHand() const {
    HandList players = getPlayerHandList();
    std::erase_if(players, [](const HandPtr& hand) { return hand->hasFolded(); });
    return players;
}

void PokerGameState::setNextDealer() {
    const HandList players = getPlayersInHand();
    if (players.empty())
        return;
    // Take seats 7, 4 and 2 with the dealer on 7 and the big blind on 2. If 7 leaves, 4 would deal
    // and 2 would post the big blind again. The deal therefore moves on to 2, and 4 posts it.
    size_t dealer = getPlaceAfterSeat(players, dealerTableIndex);
    if (players[getPlacesOfBlinds(players.size(), dealer).big]->id == bigBlindHandId)
        dealer = (dealer + 1) % players.size();
    dealerTableIndex = players[dealer]->tableIndex;
}

void PokerGameState::placeInitialBetsAndSetTurn() {
    const HandList players = getPlayersInHand();
    if (players.empty())
        return;
    const auto atDealerSeat = std::ranges::find(players, dealerTableIndex, &VADHandClass::tableIndex);
    const size_t dealer = atDealerSeat == players.end() ? 0 : static_cast<size_t>(atDealerSeat - players.begin());

    const auto [small, big] = getPlacesOfBlinds(players.size(), dealer);
    postBlind(*players[small], getSmallBlind());
    postBlind(*players[big], getBigBlind());
    bigBlindHandId = players[big]->id;
    // The bet to match is the full big blind, even if its player could post only part of it.
    currentBet = getBigBlind();
    // With two players this is the dealer, who posted the small blind. Unlike giveTurnTo(), these
    // lines leave the bet state alone, so an ALLIN set by postBlind() isn't lost.
    VADHandClass& first = *players[(big + 1) % players.size()];
    turnHandId = first.id;
    first.turnStartTime = tableMillis();
}

void PokerGameState::distribute2Each() {
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (const HandPtr& hand : hands) {
        if (hand->id < 1 || hand->hasFolded())
            continue;
        hand->drawFrom(*deck, 0);
        hand->drawFrom(*deck, 0);
    }
}

void PokerGameState::dealToBoard(VADHandClass& board, int count) {
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (int i = 0; i < count; ++i)
        board.drawFrom(*deck, 0).setFaceUpPublic(true);
}

void PokerGameState::add1CardToTableAfterTurn() {
    const HandPtr board = getHandById(VADHandClass::boardId);
    // The number of cards on the board tells the street: 0 leads to three cards, 3 or 4 to one
    // more.
    const int count = board->getNumCards(0);
    if (count == 0)
        dealToBoard(*board, 3);
    else if (count == 3 || count == 4)
        dealToBoard(*board, 1);
}

void PokerGameState::add5CardsToTable() {
    const HandPtr board = getHandById(VADHandClass::boardId);
    // After the flop this deals two cards. On a full board the count is 0 and nothing is drawn.
    dealToBoard(*board, 5 - board->getNumCards(0));
}

int64_t PokerGameState::getSmallBlind() const {
    return smallBlindOrBoot;
}

int64_t PokerGameState::getBigBlind() const {
    return 2 * smallBlindOrBoot;
}

void PokerGameState::refreshMaxWinAmountsForAll() {
    for (const HandPtr& hand : hands) {
        if (hand->id < 1)
            continue;
        // With bets of 100, 50 and 20, the hand that bet 50 gains 50 + 50 + 20 = 120, its own bet
        // included. An abandoned bet of 80 would add another 50. Folded players' bets count too.
        // The sum carries over from earlier rounds, so a second call for the same bets would count
        // them twice.
        const int64_t bet = hand->betAmounts[0];
        int64_t& amount = asPoker(hand).maxWinAmount;
        for (const HandPtr& other : hands) {
            if (other->id >= 1)
                addChipsTo(amount, std::min(bet, other->betAmounts[0]));
        }
        for (const int64_t abandoned : abandonedBets)
            addChipsTo(amount, std::min(bet, abandoned));
    }
}

void PokerGameState::clearMaxWinAmountForAll() {
    for (const HandPtr& hand : hands)
        asPoker(hand).maxWinAmount = 0;
}

int64_t PokerGameState::getChipLeaderHandID() const {
    int64_t leader = -1;
    int64_t most = std::numeric_limits<int64_t>::min();
    for (const HandPtr& hand : hands) {
        if (hand->id < 1 || hand->balance < most)
            continue;
        // A tie clears the leader, but a larger balance later in the list sets one again: 800,
        // 800, 900 gives the third hand.
        leader = hand->balance == most ? -1 : hand->id;
        most = hand->balance;
    }
    return leader;
}

flatbuffers::Offset<FBSPokerGameState>
PokerGameState::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // FlatBuffers can't build one table inside another, so the hands must be complete before the
    // state's table is begun.
    const auto handTables = serializeHands<PokerHand>(builder, hands);
    const auto scoreHandTables = serializeHands<PokerHand>(builder, scoreHands);
    // The arguments go by position and many are plain integers, so two that are swapped would
    // still compile.
    return CreateFBSPokerGameState(builder, static_cast<int32_t>(gameId), phase, static_cast<int32_t>(dealerTableIndex),
                                   turnHandId, turnSetIndex, numberOfSeats, currentBet, smallBlindOrBoot, handTables,
                                   scoreHandTables, betTimeout, minBuyIn, maxBuyIn);
}

void PokerGameState::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) {
    builder.Finish(serializeToFlatBuffer(builder));
}

bool PokerGameState::deserializeFromFlatBuffer(const FBSPokerGameState* table) {
    readCommonFields<PokerHand>(*this, *table);
    // The deck arrives without its cards, so it is filled only after the other hands have been
    // read.
    addRemainingCardsToDeck();
    currentBet = table->currentBet();
    return true;
}
