#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/rooms/Phases.h"

struct FBSBlackJackGameState;

// A Blackjack table. All its hands are BlackJackHands, including the dealer's.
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
    // Fills a new state from a message, including the deck.
    virtual void deserializeFromFlatBuffer(const FBSBlackJackGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;

    // Returns whether the player still has their first two cards, and enough chips for another bet.
    bool isDoubleDownEnabledforCurrentHand() const;
    // Returns whether the dealer shows an ace.
    bool isInsuranceAvailableForCurrentHand() const;
    // Skips hands with a blackjack, starting with the one whose turn it is. If all hands have one, the dealer plays.
    // Returns false if the turn stayed.
    bool rotateTurnIfCurrentPlayerHasBlackjack();

private:
    bool hasBlackjackAtTurn() const;
};
