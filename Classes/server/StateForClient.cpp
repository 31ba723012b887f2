#include "Classes/server/StateForClient.h"

#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/VADGameStateClass.h"

#include <bitset>

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

template <typename Condition>
bool hasCard(const VADHandClass& hand, const Condition& condition) {
    return std::ranges::any_of(hand.cardSets, [&](const auto& set) {
        return std::ranges::any_of(set, [&](const auto& card) { return condition(*card); });
    });
}

bool hasStandIn(const VADHandClass& hand) {
    return hasCard(hand, [](const VadCardClass& card) { return VadCardClass::isStandIn(card.id); });
}

HandPtr closeCards(const VADGameStateClass& state, const VADHandClass& hand, int64_t sid) {
    HandPtr closed = hand.clone();
    auto* laidOut = dynamic_cast<ChaadarHand*>(closed.get());
    // A hidden card gets a stand-in id, which is computed from the seat and the card's place. The dealer has no seat,
    // so use the number after the last one.
    const int seat = hand.id == VADHandClass::dealerId ? state.numberOfSeats : static_cast<int>(hand.tableIndex);
    for (const auto& set : closed->cardSets) {
        for (size_t i = 0; i < set.size(); ++i) {
            VadCardClass& card = *set[i];
            if (state.isCardOpenTo(sid, hand, card))
                continue;
            // Number the stand-ins by place. In Chaadar, a card's place on the table differs from its index in the
            // list.
            const int8_t place = laidOut ? laidOut->getPositionForCard(card.id) : static_cast<int8_t>(i);
            const int standIn = VadCardClass::getStandIn(seat, place);
            if (laidOut) {
                laidOut->positions.erase(card.id);
                laidOut->positions[standIn] = place;
            }
            card.id = static_cast<int16_t>(standIn);
        }
    }
    return closed;
}

// Returns all cards and all stand-ins (the ids that replace hidden cards), ordered by id. All copies of the state share
// these objects, since nobody changes them.
const VADHandClass::CardSet& getCardsForDecks() {
    static const VADHandClass::CardSet cards = [] {
        VADHandClass::CardSet all;
        for (int id = 0; id < VadCardClass::endOfStandIns; ++id)
            all.push_back(std::make_shared<VadCardClass>(id));
        return all;
    }();
    return cards;
}

// Replaces the deck in the copied state, not in the room's, with all cards that nobody holds, sorted by id.
void replaceDeck(VADGameStateClass& state) {
    const auto old = std::ranges::find(state.hands, VADHandClass::deckId, &VADHandClass::id);
    if (old == state.hands.end())
        return;
    const auto index = static_cast<size_t>(old - state.hands.begin());
    const HandPtr deck = state.addHand(VADHandClass::deckId, false);
    state.hands.pop_back();
    state.hands[index] = deck;

    std::bitset<VadCardClass::endOfStandIns> held;
    for (const auto& hand : state.hands) {
        for (const auto& set : hand->cardSets) {
            for (const auto& card : set)
                if (card->id >= 0 && card->id < VadCardClass::endOfStandIns)
                    held.set(static_cast<size_t>(card->id));
        }
    }
    const auto& cards = getCardsForDecks();
    const auto addWhenFree = [&](int id) {
        if (!held[static_cast<size_t>(id)])
            deck->cardSets[0].push_back(cards[static_cast<size_t>(id)]);
    };
    // Only Blackjack needs the real cards here. In all other games, the client works out itself which cards are left.
    for (int id = 1; id <= 52 && state.gameId == EGameId::BLACKJACK; ++id)
        addWhenFree(id);
    const bool isPoker = state.gameId == EGameId::POKER || state.gameId == EGameId::SITNGO;
    const int closedCards = isPoker ? 2 : VadCardClass::standInsPerSeat;
    for (int seat = 0; seat <= state.numberOfSeats; ++seat)
        for (int place = 0; place < closedCards; ++place)
            addWhenFree(VadCardClass::getStandIn(seat, place));
}

// Hides scores that would reveal cards. If all others have folded, nobody else ever sees the winner's score, even if
// the winner has left.
void closeScores(VADGameStateClass& state, int64_t sid) {
    const bool isCalled = state.scoreHands.size() > 1;
    for (auto& result : state.scoreHands) {
        const HandPtr hand = state.getHandById(result->id);
        if (result->id == sid || (hand ? !hasStandIn(*hand) : isCalled))
            continue;
        result = result->clone();
        result->cardSets = hand ? hand->cardSets : VADHandClass::CardSets(1);
        // Players without a score have 0, so a hidden score must be higher.
        std::ranges::fill(result->scores, 1);
    }
    for (auto& hand : state.hands) {
        if (hand->id < 1 || hand->id == sid)
            continue;
        const HandPtr result = state.getscoreHand(hand->id);
        const int64_t score = result ? result->getScore(0) : 0;
        if (std::ranges::count(hand->scores, score) == std::ssize(hand->scores))
            continue;
        hand = hand->clone();
        std::ranges::fill(hand->scores, score);
    }
}

// Removes actions that others have chosen ahead of their turns.
void closeChoices(VADGameStateClass& state, int64_t sid) {
    using ActionType = VADHandClass::ActionType;
    for (auto& hand : state.hands) {
        if (hand->id == sid || hand->forwardBetAction == ActionType::NONE)
            continue;
        hand = hand->clone();
        hand->forwardBetAction = ActionType::NONE;
    }
}

} // namespace

std::shared_ptr<VADGameStateClass> getStateForClient(const VADGameStateClass& state, int64_t sid) {
    auto sent = state.clone();
    for (auto& hand : sent->hands) {
        const auto isClosed = [&](const VadCardClass& card) { return !state.isCardOpenTo(sid, *hand, card); };
        if (hand->id != VADHandClass::deckId && hasCard(*hand, isClosed))
            hand = closeCards(state, *hand, sid);
    }
    replaceDeck(*sent);
    // In Chaadar, scores are the points for lines that everybody can see on the board.
    if (state.gameId != EGameId::CHAADAR)
        closeScores(*sent, sid);
    closeChoices(*sent, sid);
    return sent;
}
