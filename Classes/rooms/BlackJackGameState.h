#pragma once

#include "Classes/cards/VADGameStateClass.h"

struct FBSBlackJackGameState;

// The phases of a Blackjack table. The numbers travel to the clients, which react to them.
namespace BlackJackPhase {
inline constexpr int32_t created = 0;
inline constexpr int32_t seated = 1;
inline constexpr int32_t betting = 1000;
inline constexpr int32_t dealing = 1010;
inline constexpr int32_t dealt = 1020;
inline constexpr int32_t turn = 1030;
// A player has decided; it is carried out in a moment.
inline constexpr int32_t action = 1031;
inline constexpr int32_t bust = 1040;
inline constexpr int32_t afterBust = 1050;
inline constexpr int32_t insurance = 1060;
// The dealer looks whether he has a blackjack.
inline constexpr int32_t peek = 1070;
inline constexpr int32_t dealerPlays = 1080;
inline constexpr int32_t dealerBust = 1090;
inline constexpr int32_t afterDealerBust = 1100;
inline constexpr int32_t settling = 1110;
// The results, one kind after the other.
inline constexpr int32_t losers = 1150;
inline constexpr int32_t winners = 1160;
inline constexpr int32_t winnersPaid = 1161;
inline constexpr int32_t pushes = 1170;
inline constexpr int32_t clearing = 1180;
inline constexpr int32_t cleared = 1190;
} // namespace BlackJackPhase

// A Blackjack table. All its hands are BlackJackHands, the dealer's too.
class BlackJackGameState : public VADGameStateClass {
public:
    BlackJackGameState(int seats, int64_t minimumBet, int64_t minimumBuyIn, int64_t maximumBuyIn, int64_t turnTimeout);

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
