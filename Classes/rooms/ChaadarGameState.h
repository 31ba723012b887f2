#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/rooms/Phases.h"

class CardMoveAction;
struct FBSChaadarGameState;

// A Chaadar table: players with four cards each, and a board on which they place them. All its hands are ChaadarHands,
// including the board. The first score of a player's hand is their total. `scoreHands` has one hand for each line that
// the last move scored.
class ChaadarGameState : public VADGameStateClass {
public:
    ChaadarGameState(int seats, int64_t blind, int64_t minimumBuyIn, int64_t maximumBuyIn, int64_t turnTimeout);

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<ChaadarGameState>(*this); }
    bool shouldHeighlightTurn() const override;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override;
    std::shared_ptr<VADHandClass> addScoreHand(int64_t id) override;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override;

    virtual flatbuffers::Offset<FBSChaadarGameState>
    serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Fills a new state from a message.
    virtual void deserializeFromFlatBuffer(const FBSChaadarGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;

    // Deals four cards to each player, and the four opening cards to the board.
    void distribute4Each();
    // Gives the first turn to a random player. Chaadar has no bets.
    void placeInitialBetsAndSetTurn();
    // Places the cards and deals new ones to the player, as long as there are any. If `score` is true, also stores the
    // lines that the move completes in scoreHands. The caller must check that the move is allowed.
    void processCardMoveAction(const CardMoveAction& move, bool score);
    // Adds the points of the last move to the total of the player who made it.
    void addPreviousScoreToPlayerHand();
    bool isTableFull() const;
    // Returns the prize for rank 1, or 0 for all others.
    int64_t getPrizeAmountForRank(int32_t rank) const;

    int8_t cardsPerHand = 4;
    int8_t boardRows = 5;
    int8_t boardColumns = 8;
};
