#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include "Classes/cards/TeenPattiPhase.h"

class TeenPattiHand;
struct FBSTeenPattiGameState;

// A Teen Patti table: the limits of its stakes, a side show that was asked for, and the cards that count as jokers. All
// its hands are TeenPattiHands.
// The current bet is the stake: what a blind player puts in at his turn. Who has seen his cards puts in a multiple.
// After sorting, the hand list runs from the highest seat down, and "next" means next in the list.
class TeenPattiGameState : public VADGameStateClass {
public:
    // Unlike the base class, the turn's time comes first among the amounts.
    TeenPattiGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                       int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<TeenPattiGameState>(*this); }
    bool shouldHeighlightTurn() const override;
    // The two players of an accepted side show see each other's cards until the betting goes on.
    bool isCardOpenTo(int64_t participantId, const VADHandClass& hand, const VadCardClass& card) const override;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override;
    std::shared_ptr<VADHandClass> addScoreHand(int64_t id) override;
    // To the next hand that is still in the round. Who has used up his blind bets sees his cards now.
    void rotateTurn(bool unused) override;
    // Takes all cards back, shuffles, and leaves a few ranks out of the next round.
    void collectAllToDeckAndFlush() override;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override;

    virtual flatbuffers::Offset<FBSTeenPattiGameState>
    serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Fills a new state from a message. Always true.
    virtual bool deserializeFromFlatBuffer(const FBSTeenPattiGameState* table);
    using VADGameStateClass::deserializeFromFlatBuffer;
    virtual void distribute3Each();

    void resetOnGameStart();
    // Takes the boot from everybody; the dealer begins. What an abandoned round left in the pot stays there.
    void placeInitialBetsAndSetTurn();
    void removeRandomCardsFromDeck();
    void addRemainingCardsToDeck();

    // Whom a side show is asked of: the hand before the turn's that is still in the round. Null when there is no other.
    std::shared_ptr<VADHandClass> getPreviousTurnHand() const;
    int getNumberOfPlayersWithCardsSeen(bool includeFolded) const;
    bool canHandDouble(int64_t handId) const;
    bool canCallSideShow(int64_t handId) const;
    bool canCallShow(int64_t handId) const;
    // Whether a hand with the first score wins against one with the second.
    bool beats(int64_t score, int64_t other) const {
        return gameVariation == EGameVariation::TPT_MUFLIS ? score < other : score > other;
    }
    // What a winner gets of the pot. The first one behind the dealer gets the odd chips.
    int64_t getShareOfPot(const VADHandClass& hand, const HandList& winners) const;
    bool hasPotLimitReached() const;
    bool hasBlindLimitReachedForHand(int64_t handId) const;

    // What a player who has seen his cards pays for each chip of the stake.
    int64_t getSeenFactor() const { return gameVariation == EGameVariation::TPT_4xBLIND ? 4 : 2; }

    // How often a player may bet blind before his cards are turned up to him.
    int32_t blindLimit;
    // The highest stake, as a blind player pays it.
    int64_t chaalLimit;
    int64_t potLimit;
    // The hand that was asked for a side show, -1 for none.
    int64_t sideShowHandId = -1;
    std::vector<int16_t> jokerCardIds;

protected:
    // Moves the deck's top cards to the hand, hidden from its owner too.
    static void dealBlind(VADHandClass& deck, VADHandClass& hand, int count);

private:
    std::shared_ptr<TeenPattiHand> getHand(int64_t handId) const;
    size_t getTurnIndex() const;
};
