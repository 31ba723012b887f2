#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/cards/VadBetActionClass.h"
#include "Classes/cards/VadCardClass.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

struct FBSCardSet;

// A participant of a table and everything that the table knows about them, or a part of the table itself: the board,
// the pot, the deck or the Blackjack dealer. Score calculators also return their results as hands.
// A hand has one or more card sets, each with a bet state, a bet amount and a score. For a set that doesn't exist,
// functions throw std::out_of_range before they change anything, unless their comment says otherwise.
class VADHandClass {
public:
    using ActionType = VadBetActionClass::ActionType;

    // Ids of the hands that are parts of the table. Participants have positive ids.
    static constexpr int64_t boardId = -97;
    static constexpr int64_t potId = -98;
    static constexpr int64_t deckId = -99;
    static constexpr int64_t dealerId = -100;

    // The category of a hand or its result, as shown to players. Rooms also store other numbers here, so any number may
    // occur.
    enum class StatusText : int32_t {
        NONE = 0,
        // Also used for all other straight flushes.
        RoyalFlush = 1,
        fourOfAKind = 2,
        FullHouse = 3,
        Flush = 4,
        Straight = 5,
        ThreeOfAKind = 6,
        TwoPairs = 7,
        Pair = 8,
        HighCard = 9,
        BJ_WINBYBLACKJACK = 10,
        BJ_WIN = 11,
        BJ_INSURANCE_RETURNED = 12,
        BJ_PUSH = 13,
        BJ_LOSE = 14,
        TPT_TheeOfAKind = 15,
        TPT_StraightFlush = 16,
        TPT_NormalRun = 17,
        TPT_Flush = 18,
        TPT_Pair = 19,
        TPT_HighCard = 20,
        // Won a pot to which nobody else had a claim.
        POKER_REMAINING = 100,
        CHAADAR_Trio = 101,
        CHAADAR_PureSequence = 102,
        CHAADAR_Sequence = 103,
        CHAADAR_Color = 104,
        // Also used for three cards on the Chaadar board that earn nothing, although they contain no pair.
        CHAADAR_Pair = 105,
        CHAADAR_Combo = 106,
    };

    // A list of cards, the bottom one first.
    using CardSet = std::vector<std::shared_ptr<VadCardClass>>;

    // All card sets of a hand. A copy also has copies of the cards, so that a copied hand can be changed without
    // changing the original.
    struct CardSets : std::vector<CardSet> {
        CardSets() = default;
        explicit CardSets(size_t count) : std::vector<CardSet>(count) {}
        CardSets(const CardSets& other);
        CardSets(CardSets&&) = default;
        CardSets& operator=(CardSets other) noexcept {
            swap(other);
            return *this;
        }
        ~CardSets() = default;
    };

    VADHandClass() = default;
    VADHandClass(int64_t handId, bool bot) : id(handId), isBot(bot) {}
    VADHandClass(const VADHandClass&) = default;
    VADHandClass& operator=(const VADHandClass&) = default;
    virtual ~VADHandClass() = default;

    // Returns a copy of the hand and its cards. Each derived class must override this, otherwise its own fields
    // wouldn't reach the clients.
    virtual std::shared_ptr<VADHandClass> clone() const { return std::make_shared<VADHandClass>(*this); }
    virtual bool hasFolded() const;
    // Removes the first card with this id, if there is one.
    virtual void removeCard(int cardId, int set);
    // Removes all cards and bets, and leaves one empty card set. The score of the first set isn't reset.
    virtual void clearAll();
    // Removes all bet states and bet amounts. getBetState and getBetAmount throw until they are set again.
    virtual void clearAllBets();

    // Adds empty card sets at the end, or removes the last ones, until there are `count`.
    void setNumberOfCardSets(int count);
    // Add a card that only the hand's owner can see.
    std::shared_ptr<VadCardClass> addCard(int cardId, int set);
    std::shared_ptr<VadCardClass> addCardAtBottom(int cardId, int set);
    // Removes the set's top card and returns it. Throws std::out_of_range if the set is empty.
    std::shared_ptr<VadCardClass> removeTopCard(int set);
    // Moves the deck's top card into the set.
    VadCardClass& drawFrom(VADHandClass& deck, int set) {
        return *cardSets.at(static_cast<size_t>(set)).emplace_back(deck.removeTopCard(0));
    }
    void removeAllCardsInSet(int set);
    // Leaves the hand without any set. Bets and scores are kept.
    void removeAllSets();

    int getNumCards(int64_t set) const;
    int getNumCardsInAllSets() const;
    // Returns a list of the set's cards, or an empty list if there is no such set. The cards themselves aren't copied,
    // so changing one also changes it in the hand.
    CardSet getCardList(int64_t set) const;
    std::shared_ptr<VadCardClass> getCardById(int16_t cardId) const;
    // Return the index of the first set that holds the card, and the card's index in that set. Both return -1 if the
    // hand doesn't have it.
    int getSetIndexOfCard(int cardId) const;
    int getIndexOfCard(int cardId) const;

    // Return NONE or 0 if the hand has no such card set.
    ActionType getBetState(int64_t set) const;
    int64_t getBetAmount(int64_t set) const;
    int64_t getScore(int64_t set) const;

    // Splits a Blackjack hand: moves the set's top card into a new set behind it, which gets an equal bet. Returns the
    // price of that bet as a negative number, which the caller must add to the player's balance.
    int64_t split(int set);
    // Return the sum of the set's cards in Blackjack. getSumA1() counts each ace as 1, getSumA11() as 11.
    int getSumA1(int64_t set) const;
    int getSumA11(int64_t set) const;

    // Replaces the cards of the set with a full deck. If it isn't shuffled, card 1 is at the bottom and 52 on top.
    void initializeHandWithFullDeck(bool shuffle, int set);
    void shuffleCards(std::deque<std::shared_ptr<VadCardClass>>& cards);

    // Returns the status's internal name, which statistics contain, or an empty string if it has none.
    static std::string statusTextIdToString(StatusText status);
    // Returns the poker category with this internal name, or NONE if there is none.
    static StatusText StringToStatusTextId(const std::string& name);

    // Writes the card sets in the format that all games share. If `withCards` is false, leaves out all cards except
    // stand-ins, which don't reveal what card they stand for. Players must not know the order of the deck.
    flatbuffers::Offset<flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>>
    serializeCardSets(flatbuffers::FlatBufferBuilder& builder, bool withCards = true) const;
    // Replaces the card sets with those from a message. Null removes all sets.
    void deserializeCardSets(const flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>* sets);
    flatbuffers::Offset<flatbuffers::Vector<int32_t>> serializeBetStates(flatbuffers::FlatBufferBuilder& builder) const;
    // Read the bets and scores from a message, at most one value for each card set. Null changes nothing.
    void deserializeBets(const flatbuffers::Vector<int32_t>* states, const flatbuffers::Vector<int64_t>* amounts);
    void deserializeScores(const flatbuffers::Vector<int64_t>* sent);

    int64_t id = -1;
    // The participant's seat, or -1 if they have none.
    int64_t tableIndex = -1;
    // Chips at the table. In the pot's hand this is the pot, in a score hand the amount won.
    int64_t balance = 0;
    std::vector<ActionType> betStates{ActionType::NONE};
    CardSets cardSets{1};
    std::vector<int64_t> betAmounts{0};
    std::vector<int64_t> scores{0};
    // When the hand's last turn started, in milliseconds since 1970.
    int64_t turnStartTime = 0;
    // Turns or rounds in a row that the player has missed.
    int32_t timeoutCount = 0;
    bool isBot = false;
    StatusText statusText = StatusText::NONE;
    // The action that a poker player chose in advance, before their turn. forwardBetCardCount and forwardBetCurrentBet
    // store the number of board cards and the current bet at that moment.
    ActionType forwardBetAction = ActionType::NONE;
    // Chips bet in the current round of the game, over all its betting rounds.
    int64_t totalBet = 0;
    int32_t forwardBetCardCount = 0;
    int64_t forwardBetCurrentBet = 0;
    int64_t balanceAtRoundStart = 0;
};
