#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/rooms/Phases.h"

struct FBSBlackJackGameState;

// A Blackjack table. All its hands are BlackJackHands, the dealer's too.
class BlackJackGameState : public VADGameStateClass {
public:
    BlackJackGameState(int seats, int64_t minimumBet, int64_t minimumBuyIn, int64_t maximumBuyIn, int64_t turnTimeout);

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<BlackJackGameState>(*this); }
    bool shouldHeighlightTurn() const override;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override;
    std::shared_ptr<VADHandClass> addScoreHand(int64_t id) override;
    void collectAllToDeckAndFlush() override;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override;

    virtual flatbuffers::Offset<FBSBlackJackGameState>
    serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Fills a new state from a message. The deck travels with its cards in order.
    virtual void deserializeFromFlatBuffer(const FBSBlackJackGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;

    // With the two cards that were dealt, and chips for another bet.
    bool isDoubleDownEnabledforCurrentHand() const;
    // The dealer shows an ace.
    bool isInsuranceAvailableForCurrentHand() const;
    // Moves the turn past blackjacks; when all have one, the dealer plays. False when the turn stayed.
    bool rotateTurnIfCurrentPlayerHasBlackjack();

private:
    bool hasBlackjackAtTurn() const;
};
