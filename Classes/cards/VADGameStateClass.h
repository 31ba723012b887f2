#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/cards/VADHandClass.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <cstdint>
#include <memory>
#include <vector>

// The whole state of a table at one moment: its hands, whose turn it is, and the stakes. Each participant is a hand,
// and so are parts of the table, such as the deck. The server's room changes it, and clients rebuild it from each
// message. Each game derives its own state, with its own hands and message format. Not thread-safe. On the server, only
// the room's game loop may use a state. On a client, only the code that took it from the queue of received states may
// use it.
class VADGameStateClass {
public:
    using ActionType = VadBetActionClass::ActionType;
    using HandList = std::vector<std::shared_ptr<VADHandClass>>;

    VADGameStateClass(int seats, int64_t smallBlindOrBootAmount, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      int64_t turnTimeout);
    // Copies are shallow: changing a hand changes it in both states.
    VADGameStateClass(const VADGameStateClass&) = default;
    VADGameStateClass& operator=(const VADGameStateClass&) = default;
    virtual ~VADGameStateClass() = default;
    // Returns a shallow copy. Each derived class that is sent to clients must override this.
    virtual std::shared_ptr<VADGameStateClass> clone() const { return std::make_shared<VADGameStateClass>(*this); }

    // Returns the number of players with cards and chips who haven't folded.
    virtual int getNumberOfPotentialBetters() const;
    virtual bool shouldHeighlightTurn() const;
    // Returns whether the participant may see the face of this card. A spectator has an id that no hand has.
    virtual bool isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const;
    // Fills the deck with all cards, shuffled. The deck is stored as one of the hands, which is added if it's missing.
    virtual void initializeDeck();
    // Add a new hand and return it, even if there is already one with this id. Each game's state adds a hand of the
    // game's own class.
    virtual std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot);
    virtual std::shared_ptr<VADHandClass> addScoreHand(int64_t id);
    // Passes the turn to the next card set of the same hand, or to the next hand that plays this round. The base class
    // doesn't skip folded hands. The argument is ignored.
    virtual void rotateTurn(bool unused);
    virtual void collectAllToDeckAndFlush();
    virtual void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder);
    virtual bool deserializeFromFlatBuffer(const flatbuffers::Table* table);

    // These return the first hand with this id, or null.
    std::shared_ptr<VADHandClass> getHandById(int64_t id) const;
    std::shared_ptr<VADHandClass> getscoreHand(int64_t id) const;
    void removeHandWithId(int64_t id);
    void removeAllScoreHands();
    HandList getHands() const { return hands; }
    HandList getPlayerHandList() const;
    int getNumberOfPlayerHands() const;
    // Returns when the newest turn began, by the server's clock.
    int64_t getNewestTurnStart() const;
    // Returns the first hand with this seat, or null. -1 finds a hand without a seat.
    std::shared_ptr<VADHandClass> getHandAtTableIndex(int index) const;
    std::shared_ptr<VADHandClass> getHandHavingCard(int cardId) const;
    // Returns -1 if all seats are taken.
    int getFirstEmptyTableIndex() const;
    int64_t getAverageBalanceOfUsers(bool includeBots) const;
    void showAllPlayersCards();
    // Counts the players who have cards and haven't folded.
    int getNumberOfNonFoldedHands() const;
    // Shows everybody the first card set of each player who hasn't folded.
    void showAllNonFoldedCards();
    void clearScoreHands() { removeAllScoreHands(); }
    // Adds to a client's deck all cards that no hand has. This is necessary because the server doesn't send the deck's
    // cards. Their order differs from the server's.
    void addRemainingCardsToDeck();

    // Returns the seat of the hand, or a random free one if it has none. Returns -1 if there is no such hand, or if
    // it's a part of the table, such as the deck. Throws std::out_of_range if no seat is free.
    int getPositionIndex(int64_t id) const;
    // Gives a seat to every player who has none.
    void setPositionIndexes();
    // Sorts the hands by seat, the highest first. Hands without a seat, such as the deck, come last. The turn passes in
    // this order.
    void sortWithTableIdx();

    // Gives the turn to the last hand in the list that plays this round. In a sorted list, that's the lowest seat. If
    // `requireBalance` is true, skips players without chips.
    void setCurrentTurnToFirstPlayer(bool requireBalance);
    void setPlayerTurnNextToDealer();
    // Makes the next player the dealer, but skips players who have folded.
    void setNextDealer();
    // Returns whether all others would have to go all-in to match this raise or all-in.
    bool isBetActionMakingOthersAllIn(int64_t handId, int unused, int64_t amount, ActionType action) const;

    void MoveCard(int, int64_t, bool, bool) {}
    void MoveCard(int, int64_t, int64_t, bool, bool) {}

    EGameId gameId{0};
    // The variation of Teen Patti. Other games leave it at 0.
    EGameVariation gameVariation{0};
    // The current phase of the round. Each game has its own numbers.
    int32_t phase = 0;
    // The bet that players must match in the current betting round.
    int64_t currentBet = 0;
    // The dealer's seat. Only the lowest 16 bits are used, as an unsigned number.
    int64_t dealerTableIndex = 0;
    // Id of the hand whose turn it is, or -1 before the first turn.
    int64_t turnHandId = -1;
    int32_t turnSetIndex = 0;
    // When this device was first notified of the current turn, in microseconds of Clock::bootMicros(). Never sent.
    int64_t turnHeardMicros = 0;
    int32_t numberOfSeats;
    HandList hands;
    // Results of the round, one hand for each participant. The balance of such a hand is the amount won.
    HandList scoreHands;
    int64_t smallBlindOrBoot;
    // Time for a turn, in milliseconds.
    int64_t betTimeout;
    int64_t minBuyIn;
    int64_t maxBuyIn;

protected:
    // Empties the first set of every hand and shuffles a complete deck.
    void takeCardsBackAndShuffle();

private:
    int getFreeSeat() const;
};
