#pragma once

#include "Classes/table/CardLayer.h"

class TeenPattiGameState;

// A Teen Patti table: five seats with three cards each, the bets around the pot, side shows (two players compare their
// cards), and the winners.
class TeenPattiCardLayer : public CardLayer {
public:
    static engine::RefPtr<TeenPattiCardLayer> create() { return engine::makeAndInit<TeenPattiCardLayer>(); }

    // Positions

    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set,
                                    int index, int count) override;
    // Returns the colour with which a card is tinted: green for jokers that are face up, white for all others.
    engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                  bool faceUp) override;
    float getScaleForHand(int64_t handId) override;
    float getProfilePicScaleForHand(const HandPtr& hand) override;
    float getAnimationDelayForEachCard() override;

    // Updating the table

    // Counts the player's wins, which decide when the app asks for a rating.
    void checkAndShowRateApp() override;
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand) override;

    // Feedback on what changed between the last two states (TeenPattiCardLayerFeedback.cpp)

    void playSoundsBasedOnPreviousGameState() override;
    void showGameStateRelatedToastMessages() override;
    void showWinnerAnimations() override;
    // Marks the players who pay four times the stake because they have looked at their cards.
    void show4xBlindActivatedAnimation();

private:
    using TeenPattiStatePtr = std::shared_ptr<TeenPattiGameState>;
    std::optional<OwnTurn> getOwnTurn() const override;

    TeenPattiStatePtr getState() const;
    // Returns previousState() as a Teen Patti state.
    TeenPattiStatePtr getEarlierState() const;
    // Returns 0, since every bet goes into the pot immediately.
    int64_t getBetOnTable(const VADHandClass&) const override { return 0; }
    void payIntoPot(const HandPtr& hand, int64_t amount);
    void collectBoot(const TeenPattiGameState& before);
    void tellSideShow(const TeenPattiGameState& state, const TeenPattiGameState& before);
    void nameSideShowWinner(const TeenPattiGameState& state, const TeenPattiGameState& before);
    void showWinner(const VADHandClass& result, const std::vector<HandPtr>& winners, int index);
};
