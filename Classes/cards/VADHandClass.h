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

// One participant of a table with everything the table knows about it, or a part of the table itself: the board, the
// pot, the deck, the Blackjack dealer. Evaluators return their result as such a hand too.
// A hand holds one or more card sets; each has a bet state, a bet amount and a score. A set index that the hand does
// not have throws std::out_of_range before anything changes, unless the operation says otherwise.
class VADHandClass {
public:
    using ActionType = VadBetActionClass::ActionType;

    // Participants have ids above 0.
    static constexpr int64_t boardId = -97;
    static constexpr int64_t potId = -98;
    static constexpr int64_t deckId = -99;
    static constexpr int64_t dealerId = -100;

    // The result shown for a hand. Rooms put further numbers in, so any number may occur.
    enum class StatusText : int32_t {
        NONE = 0,
        // Every straight flush.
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
        // The only winner of a pot in which nobody else has chips left.
        POKER_REMAINING = 100,
        CHAADAR_Trio = 101,
        CHAADAR_PureSequence = 102,
        CHAADAR_Sequence = 103,
        CHAADAR_Color = 104,
        // A pair, or nothing.
        CHAADAR_Pair = 105,
        CHAADAR_Combo = 106,
    };

    // Bottom card first.
    using CardSet = std::vector<std::shared_ptr<VadCardClass>>;

    // A copy has cards of its own, so that a copied hand can be changed without touching its source.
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

    // With cards of its own. Each class that derives brings one, or what it adds would not reach the clients.
    virtual std::shared_ptr<VADHandClass> clone() const { return std::make_shared<VADHandClass>(*this); }
    virtual bool hasFolded() const;
    // Removes the first card with that id; nothing when the set has none.
    virtual void removeCard(int cardId, int set);
    // Leaves one empty set without a bet. The first score stays.
    virtual void clearAll();
    // Leaves no bet states and no bet amounts at all; getBetState and getBetAmount throw until they are set again.
    virtual void clearAllBets();

    // Existing sets keep what they hold, new ones are empty.
    void setNumberOfCardSets(int count);
    // New cards are face down to the table and face up to the owner.
    std::shared_ptr<VadCardClass> addCard(int cardId, int set);
    std::shared_ptr<VadCardClass> addCardAtBottom(int cardId, int set);
    // Throws std::out_of_range for an empty set.
    std::shared_ptr<VadCardClass> removeTopCard(int set);
    // The deck's top card moves into the set.
    VadCardClass& drawFrom(VADHandClass& deck, int set) {
        return *cardSets.at(static_cast<size_t>(set)).emplace_back(deck.removeTopCard(0));
    }
    void removeAllCardsInSet(int set);
    // Leaves the hand without any set; bets and scores stay.
    void removeAllSets();

    int getNumCards(int64_t set) const;
    int getNumCardsInAllSets() const;
    // Shares the cards of the set; empty when there is no such set.
    CardSet getCardList(int64_t set) const;
    std::shared_ptr<VadCardClass> getCardById(int16_t cardId) const;
    // The first set that holds the card, and the card's place in it; -1 when none does.
    int getSetIndexOfCard(int cardId) const;
    int getIndexOfCard(int cardId) const;

    // NONE or 0 when there is no such set.
    ActionType getBetState(int64_t set) const;
    int64_t getBetAmount(int64_t set) const;
    int64_t getScore(int64_t set) const;

    // Moves the top card into a new set behind this one, with an equal bet. Answers minus that bet: what the player's
    // balance changes by.
    int64_t split(int set);
    // What the set counts in Blackjack, every ace as 1 or every ace as 11.
    int getSumA1(int64_t set) const;
    int getSumA11(int64_t set) const;

    // Replaces the cards of the set by a full deck: unshuffled, 1 lies at the bottom and 52 on top.
    void initializeHandWithFullDeck(bool shuffle, int set);
    void shuffleCards(std::deque<std::shared_ptr<VadCardClass>>& cards);

    // Empty where a status has no name.
    static std::string statusTextIdToString(StatusText status);
    // Knows the names of the poker categories only.
    static StatusText StringToStatusTextId(const std::string& name);

    // The card sets as the hand tables of all games carry them. Without cards only stand-ins travel, which keeps the
    // order of a deck on the server.
    flatbuffers::Offset<flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>>
    serializeCardSets(flatbuffers::FlatBufferBuilder& builder, bool withCards = true) const;
    // Gives the hand as many sets as were sent; null is none.
    void deserializeCardSets(const flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>* sets);
    flatbuffers::Offset<flatbuffers::Vector<int32_t>> serializeBetStates(flatbuffers::FlatBufferBuilder& builder) const;
    // One value for each card set at most; null leaves what is there.
    void deserializeBets(const flatbuffers::Vector<int32_t>* states, const flatbuffers::Vector<int64_t>* amounts);
    void deserializeScores(const flatbuffers::Vector<int64_t>* sent);

    int64_t id = -1;
    // The seat; -1 without one.
    int64_t tableIndex = -1;
    // Chips at the table. The pot's hand holds the pot here, a score hand what was won.
    int64_t balance = 0;
    std::vector<ActionType> betStates{ActionType::NONE};
    CardSets cardSets{1};
    std::vector<int64_t> betAmounts{0};
    std::vector<int64_t> scores{0};
    // Milliseconds since 1970.
    int64_t turnStartTime = 0;
    // Turns or rounds that the player let pass in a row.
    int32_t timeoutCount = 0;
    bool isBot = false;
    StatusText statusText = StatusText::NONE;
    // What a poker player chose ahead of his turn, with the board's card count and the current bet at that moment.
    ActionType forwardBetAction = ActionType::NONE;
    // Chips put in during the whole game, over all betting rounds.
    int64_t totalBet = 0;
    int32_t forwardBetCardCount = 0;
    int64_t forwardBetCurrentBet = 0;
    int64_t balanceAtRoundStart = 0;
};
