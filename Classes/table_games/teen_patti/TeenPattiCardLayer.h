#pragma once

#include "Classes/table/CardLayer.h"

class TeenPattiGameState;

// A table of Teen Patti: five seats, three cards for each, the bets around the pot, side shows, and who has won.
class TeenPattiCardLayer : public CardLayer {
public:
    static engine::RefPtr<TeenPattiCardLayer> create() { return engine::makeAndInit<TeenPattiCardLayer>(); }

    // Where things lie.
    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set,
                                    int index, int count) override;
    // Jokers are green for who sees them.
    engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                  bool faceUp) override;
    float getScaleForHand(int64_t handId) override;
    float getProfilePicScaleForHand(const HandPtr& hand) override;
    float getAnimationDelayForEachCard() override;

    // Steps of the refresh.

    // Counts the tables' wins, for the question after a rating.
    void checkAndShowRateApp() override;
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand) override;

    // What the last two states tell (TeenPattiCardLayerFeedback.cpp).
    void playSoundsBasedOnPreviousGameState() override;
    void showGameStateRelatedToastMessages() override;
    void showWinnerAnimations() override;
    // Marks those who pay four times the stake, since they have looked at their cards.
    void show4xBlindActivatedAnimation();

private:
    using TeenPattiStatePtr = std::shared_ptr<TeenPattiGameState>;

    TeenPattiStatePtr getState() const;
    // Null with the first state.
    TeenPattiStatePtr getEarlierState() const;
    // Whatever is bet goes into the pot at once.
    int64_t getBetOnTable(const VADHandClass&) const override { return 0; }
    void payIntoPot(const HandPtr& hand, int64_t amount);
    void collectBoot(const TeenPattiGameState& before);
    void tellSideShow(const TeenPattiGameState& state, const TeenPattiGameState& before);
    void nameSideShowWinner(const TeenPattiGameState& state, const TeenPattiGameState& before);
    void showWinner(const VADHandClass& result, const std::vector<HandPtr>& winners, int index);
};
