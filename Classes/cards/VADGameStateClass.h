#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/cards/VADHandClass.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <cstdint>
#include <memory>
#include <vector>

// The whole state of one table at one moment: its hands, whose turn it is, the stakes. The server's room changes it,
// clients rebuild it from every message; each game derives its own state with its own hands and wire form.
// There is no lock: a state belongs to its room's game loop, on a client to whoever took it from the queue.
class VADGameStateClass {
public:
    using ActionType = VadBetActionClass::ActionType;
    using HandList = std::vector<std::shared_ptr<VADHandClass>>;

    VADGameStateClass(int seats, int64_t smallBlindOrBootAmount, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      int64_t turnTimeout);
    // A copy shares the hands.
    VADGameStateClass(const VADGameStateClass&) = default;
    VADGameStateClass& operator=(const VADGameStateClass&) = default;
    virtual ~VADGameStateClass() = default;
    // Each class that derives and travels brings one.
    virtual std::shared_ptr<VADGameStateClass> clone() const { return std::make_shared<VADGameStateClass>(*this); }

    // Participants with cards and chips who have not folded.
    virtual int getNumberOfPotentialBetters() const;
    virtual bool shouldHeighlightTurn() const;
    // Whether the participant may see the face of that card of the hand. Who only watches has an id that no hand has.
    virtual bool isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const;
    // Finds or adds the deck's hand and fills it with a shuffled deck.
    virtual void initializeDeck();
    // Both append a hand of the game's own class, also when the id is there already.
    virtual std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot);
    virtual std::shared_ptr<VADHandClass> addScoreHand(int64_t id);
    // Moves the turn to the next card set of the same hand, or to the next hand that plays this round. The base class
    // gives it to folded hands too; the argument means nothing.
    virtual void rotateTurn(bool unused);
    virtual void collectAllToDeckAndFlush();
    virtual void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder);
    virtual bool deserializeFromFlatBuffer(const flatbuffers::Table* table);

    // The first with that id, or null.
    std::shared_ptr<VADHandClass> getHandById(int64_t id) const;
    std::shared_ptr<VADHandClass> getscoreHand(int64_t id) const;
    void removeHandWithId(int64_t id);
    void removeAllScoreHands();
    HandList getHands() const { return hands; }
    HandList getPlayerHandList() const;
    int getNumberOfPlayerHands() const;
    // -1 finds the first hand without a seat.
    std::shared_ptr<VADHandClass> getHandAtTableIndex(int index) const;
    std::shared_ptr<VADHandClass> getHandHavingCard(int cardId) const;
    // -1 when all seats are taken.
    int getFirstEmptyTableIndex() const;
    int64_t getAverageBalanceOfUsers(bool includeBots) const;
    void showAllPlayersCards();
    // Those with cards who have not folded, and their first sets turned up to everybody.
    int getNumberOfNonFoldedHands() const;
    void showAllNonFoldedCards();
    void clearScoreHands() { removeAllScoreHands(); }
    // A client knows which cards are still in the deck, not their order.
    void addRemainingCardsToDeck();

    // The seat of the hand with that id, or a free one by chance; -1 for an id without a hand and for the table's own
    // hands. Throws std::out_of_range when no seat is free.
    int getPositionIndex(int64_t id) const;
    // Seats every hand that has no seat yet.
    void setPositionIndexes();
    // Highest seat first, the table's own hands last. The turn goes round in this order.
    void sortWithTableIdx();

    // Gives the turn to the last hand of the list that plays this round: after sorting, the lowest seat.
    void setCurrentTurnToFirstPlayer(bool requireBalance);
    void setPlayerTurnNextToDealer();
    // Moves the dealer's seat on to the next participant.
    void setNextDealer();
    // Whether a raise or all-in of this size leaves nobody else able to cover it.
    bool isBetActionMakingOthersAllIn(int64_t handId, int unused, int64_t amount, ActionType action) const;

    void MoveCard(int, int64_t, bool, bool) {}
    void MoveCard(int, int64_t, int64_t, bool, bool) {}

    EGameId gameId{0};
    // Teen Patti's variation; other games leave it at 0.
    EGameVariation gameVariation{0};
    // Each game's own code for what is going on.
    int32_t phase = 0;
    // The bet level of the running betting round.
    int64_t currentBet = 0;
    // Only the low 16 bits count, as an unsigned seat number.
    int64_t dealerTableIndex = 0;
    // -1 before the first turn.
    int64_t turnHandId = -1;
    int32_t turnSetIndex = 0;
    // When this device first heard of the running turn, by Clock::bootMicros. No message carries it.
    int64_t turnHeardMicros = 0;
    int32_t numberOfSeats;
    HandList hands;
    // One result for each participant; what was won is its balance.
    HandList scoreHands;
    int64_t smallBlindOrBoot;
    // Milliseconds for a turn.
    int64_t betTimeout;
    int64_t minBuyIn;
    int64_t maxBuyIn;

protected:
    // Empties the first set of every hand and shuffles a whole deck.
    void takeCardsBackAndShuffle();

private:
    int getFreeSeat() const;
};
