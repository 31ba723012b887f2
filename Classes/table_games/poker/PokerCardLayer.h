#pragma once

#include "Classes/table/CardLayer.h"

class PokerGameState;

// A Texas Hold'em table: seven seats, the dealer's badge, the sounds of bets, and who won what with which cards.
class PokerCardLayer : public CardLayer {
public:
    static engine::RefPtr<PokerCardLayer> create() { return engine::makeAndInit<PokerCardLayer>(); }

    // Positions

    engine::Vec2 getPositionForDealerTipBution() override;
    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getFoldAnimationPositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForPlayerHandScoreText(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    float getProfilePicScaleForHand(const HandPtr& hand) override;
    float getProfileScaleForTableIndex(int relativeSeat) const;
    // The player's own lines are to the left of their picture, since the board is above it.
    engine::Rect getChatArea(const HandPtr& hand) override;
    engine::Vec2 getPositionForDealerBadge(const HandPtr& hand);
    // Returns where the chips land that are added to a bet, relative to the bet's label.
    virtual engine::Vec2 getPositionForBetChipsAnimation(const ManagerPtr& manager, const StatePtr& state,
                                                         const HandPtr& hand, int index);

    // Updating the table

    // Counts the player's wins, which decide when the app asks for a rating.
    void checkAndShowRateApp() override;
    void updatePlayersUI() override;
    void highlightCards() override;
    void showChipsStackAnimationForBetting() override;
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand) override;
    void playSoundsBasedOnPreviousGameState() override;
    void showWinnerAnimations() override;
    void showAllPlayerHandScoreTextOnEveryAllIn() override;
    void showDealerChatMessage() override;
    void showGoodCardsInHandAnimation() override;

private:
    std::optional<OwnTurn> getOwnTurn() const override;
    void updateDealerBadge();
    // Returns the cards that make up the player's current hand.
    std::vector<int16_t> getCardIdsToHighlightForUser() const;
    void collectBet(const VADHandClass& hand, const VADHandClass& earlier);
    void playSoundForBet(const VADHandClass& hand, bool betLevelRose);

    // Results and the dealer's callouts (PokerCardLayerResults.cpp)

    struct Winner;
    // Shows one winner after `delay` seconds. `all` contains the hands of all winners, and `index` is this winner's
    // position in it.
    void showWinner(const VADGameStateClass& state, const Winner& winner, const std::vector<HandPtr>& all, int index,
                    float delay);
    void nameWinningHand(const VADGameStateClass& state, const Winner& winner, float duration, float delay);
    void callOut(const std::string& text, int players);
    std::string getPlayerCountCallout(const PokerGameState& state, int players, int boardCards);
    std::string getChipLeaderCallout(const PokerGameState& state);

    // The dealer's seat when the badge was last moved: its number in the room, and its position counted from the
    // player's own seat. The latter also changes when the player takes or leaves a seat, since that turns the whole
    // table.
    int lastDealerTableIndex = -1;
    int lastDealerSeat = -1;
    engine::Node* dealerBadge = nullptr;
    // Seconds since 1970.
    int64_t lastAllInSoundTime = 0;

    int lastCalloutPlayerCount = -1;
    int64_t lastCalloutTimeMs = -1;
    int64_t lastChipLeaderId = -1;
    // The names of the players' hands, such as "Flush". They're shown while the rest of the board is dealt after an
    // all-in. Indexed by the seat's position, counted from the player's own.
    std::map<int, engine::RefPtr<engine::Node>> handScoreTexts;
};
