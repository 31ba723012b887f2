#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/cards/TeenPattiPhase.h"

class TeenPattiHand;
struct FBSTeenPattiGameState;

// A Teen Patti table: the limits of its stakes, the requested side show, and the cards that are jokers. All its hands
// are TeenPattiHands.
//
// The current bet is the stake. In their turn, players who haven't looked at their cards ("blind") pay the stake, and
// players who have seen them pay a multiple. In a side show, two players compare their cards, and the worse hand leaves
// the round. The turn passes through the list of hands in order, from the highest seat to the lowest.
class TeenPattiGameState : public VADGameStateClass {
public:
    // The parameters have another order than in the base class's constructor: the time for a turn comes before the
    // amounts.
    TeenPattiGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                       int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<TeenPattiGameState>(*this); }
    bool shouldHeighlightTurn() const override;
    // Returns whether the participant may see the face of this card. The two players of an accepted side show see each
    // other's cards until betting continues.
    bool isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const override;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override;
    std::shared_ptr<VADHandClass> addScoreHand(int64_t id) override;
    // Passes the turn to the next hand that is still in the round. If that player has no blind bets left, shows them
    // their cards. The argument is ignored.
    void rotateTurn(bool unused) override;
    // Takes all cards back, shuffles them, and removes a few ranks for the next round.
    void collectAllToDeckAndFlush() override;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override;

    virtual flatbuffers::Offset<FBSTeenPattiGameState>
    serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Fills a new state from a message. Always returns true.
    virtual bool deserializeFromFlatBuffer(const FBSTeenPattiGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;
    virtual void distribute3Each();

    void resetOnGameStart();
    // Collects the boot, which is the first bet, from everybody, and gives the dealer the first turn. Chips that an
    // abandoned round left in the pot stay there.
    void placeInitialBetsAndSetTurn();
    void removeRandomCardsFromDeck();
    void addRemainingCardsToDeck();

    // Returns the player who can be asked for a side show: the last one before the current turn who is still in the
    // round. Returns null if there is none.
    std::shared_ptr<VADHandClass> getPreviousTurnHand() const;
    int getNumberOfPlayersWithCardsSeen(bool includeFolded) const;
    bool canHandDouble(int64_t handId) const;
    bool canCallSideShow(int64_t handId) const;
    bool canCallShow(int64_t handId) const;
    // Returns whether a hand with the first score wins against one with the second.
    bool beats(int64_t score, int64_t other) const {
        return gameVariation == EGameVariation::TPT_MUFLIS ? score < other : score > other;
    }
    // Returns the chips that the hand gets from the pot, or 0 if it isn't among the winners. The chips that can't be
    // divided equally go to the first winner after the dealer.
    int64_t getShareOfPot(const VADHandClass& hand, const HandList& winners) const;
    bool hasPotLimitReached() const;
    bool hasBlindLimitReachedForHand(int64_t handId) const;

    // A player who has seen their cards pays the stake times this factor.
    int64_t getSeenFactor() const { return gameVariation == EGameVariation::TPT_4xBLIND ? 4 : 2; }

    // How often a player may bet blind before their cards are shown to them.
    int32_t blindLimit;
    // The highest stake, as a blind player pays it.
    int64_t chaalLimit;
    int64_t potLimit;
    // Id of the hand that was asked for a side show, or -1.
    int64_t sideShowHandId = -1;
    std::vector<int16_t> jokerCardIds;

protected:
    // Moves this many cards from the top of the deck to the hand. They are face down for everybody, even for their
    // owner.
    static void dealBlind(VADHandClass& deck, VADHandClass& hand, int count);

private:
    std::shared_ptr<TeenPattiHand> getHand(int64_t handId) const;
    size_t getTurnIndex() const;
};
