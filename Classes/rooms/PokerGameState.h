#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/rooms/Phases.h"

class PokerHand;
struct FBSPokerGameState;

// A Texas Hold'em table. All its hands are PokerHands.
// After sorting, the list of hands starts with the highest seat and ends with the table's own hands. "Next" means next
// in the list, so play passes to the next lower seat.
class PokerGameState : public VADGameStateClass {
public:
    PokerGameState(int seats, int64_t smallBlind, int64_t minimumBuyIn, int64_t maximumBuyIn, int64_t turnTimeout);

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<PokerGameState>(*this); }
    bool shouldHeighlightTurn() const override;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override;
    std::shared_ptr<VADHandClass> addScoreHand(int64_t id) override;
    // Passes the turn to the next hand that can still bet. That hand then counts as not having acted.
    void rotateTurn(bool unused) override;
    // Takes all cards back and shuffles a complete deck.
    void collectAllToDeckAndFlush() override;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override;

    virtual flatbuffers::Offset<FBSPokerGameState> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Fills a new state from a message. Always returns true.
    virtual bool deserializeFromFlatBuffer(const FBSPokerGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;

    // Deals the flop, the turn or the river. Does nothing if the board is full.
    virtual void add1CardToTableAfterTurn();
    virtual void add5CardsToTable();
    virtual int64_t getSmallBlind() const;
    virtual int64_t getBigBlind() const;

    // Makes the next player the dealer, or the one after them if otherwise somebody would post the big blind twice in a
    // row. The old dealer may have left.
    void setNextDealer();
    // Posts the blinds, as far as the players have the chips, and gives the first turn.
    void placeInitialBetsAndSetTurn();
    void distribute2Each();
    // Gives the first turn of a later betting round to the first hand after the dealer's seat that can bet.
    void resetPlayerTurnNextToDealer();

    // Increases each hand's maxWinAmount by what it can win from the bets in front of the players. Call this before the
    // bets are cleared.
    void refreshMaxWinAmountsForAll();
    void clearMaxWinAmountForAll();

    // Returns -1 if several hands share the largest balance.
    int64_t getChipLeaderHandID() const;

    // Bets that players made in the current betting round before they left the table. These chips can still be won, but
    // aren't sent to clients.
    std::vector<int64_t> abandonedBets;

private:
    HandList getPlayersInHand() const;
    bool canBet(const VADHandClass& hand) const;
    void giveTurnTo(VADHandClass& hand);
    void dealToBoard(VADHandClass& board, int count);

    // The player who posted the last big blind, or -1. Never sent.
    int64_t bigBlindHandId = -1;
};
