#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/rooms/Phases.h"

class CardMoveAction;
struct FBSChaadarGameState;

// A Chaadar table: players with four cards each, and a board on which they place them. All its hands are ChaadarHands;
// the board is the hand of the table's cards. The first score of a player's hand is his total, the score hands are the
// lines of the last move.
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

    // To the players, and the four opening cards to the board.
    void distribute4Each();
    // Nobody bets; any player may begin.
    void placeInitialBetsAndSetTurn();
    // Places the cards and gives the mover new ones, as long as there are any. The caller answers for the move's being
    // allowed.
    void processCardMoveAction(const CardMoveAction& move, bool score);
    // The lines of the last move count for whoever made it.
    void addPreviousScoreToPlayerHand();
    bool isTableFull() const;
    // The winner takes it all.
    int64_t getPrizeAmountForRank(int32_t rank) const;

    int8_t cardsPerHand = 4;
    int8_t boardRows = 5;
    int8_t boardColumns = 8;
};
