#pragma once

#include "Classes/table/CardLayer.h"

#include <map>

// A table of Texas Hold'em: seven seats, the dealer's badge, the sounds of the bets, and who won what with which cards.
class PokerCardLayer : public CardLayer {
public:
    static engine::RefPtr<PokerCardLayer> create() { return engine::makeAndInit<PokerCardLayer>(); }

    bool init() override;

    // --- Places, by the seat as the player sees it: 0 is his own, the others follow clockwise ---
    engine::Vec2 getPositionForDealerTipBution() override;
    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getFoldAnimationPositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForPlayerHandScoreText(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForBetLabel(const std::shared_ptr<GameManager>& manager,
                                        const std::shared_ptr<VADGameStateClass>& state,
                                        const std::shared_ptr<VADHandClass>& hand, int index) override;
    float getProfilePicScaleForHand(const std::shared_ptr<VADHandClass>& hand) override;
    // Inside a bet label.
    virtual engine::Vec2 getPositionForBetChipsAnimation(const std::shared_ptr<GameManager>& manager,
                                                         const std::shared_ptr<VADGameStateClass>& state,
                                                         const std::shared_ptr<VADHandClass>& hand, int index);
    engine::Vec2 getPositionForDealerBadge(const std::shared_ptr<VADHandClass>& hand);
    float getProfileScaleForTableIndex(int relativeSeat) const;

    // --- Steps of the refresh with each new state ---
    void showWinnerAnimations() override;
    void updatePlayersUI() override;
    void showChipsStackAnimationForBetting() override;
    void highlightCards() override;
    void playSoundsBasedOnPreviousGameState() override;
    void checkAndShowRateApp() override;
    void showDealerChatMessage() override;
    void showAllPlayerHandScoreTextOnEveryAllIn() override;

    void checkAndStartTimer(ProfilePicSprite* seat, const std::shared_ptr<VADHandClass>& hand) override;
    ProfilePicSprite* updateProfilePicAndUserName(const std::shared_ptr<VADHandClass>& hand) override;
    void showGoodCardsInHandAnimation() override;

private:
    void updateDealerBadge();
    // The cards that make the player's hand while it is played.
    std::vector<int16_t> getCardIdsToHighlightForUser() const;

    // --- The result (PokerCardLayerResults.cpp) ---
    struct Winner;
    void showWinner(const Winner& winner);

    // What the badge was last moved for. When the player takes or loses a seat the whole table turns.
    int lastDealerTableIndex = -1;
    int lastDealerRelativeSeat = -1;
    engine::Node* dealerBadge = nullptr;
    // Seconds since 1970.
    int64_t lastAllInSoundTime = 0;

    // --- What the dealer said last ---
    int lastCalloutPlayerCount = -1;
    int64_t lastCalloutTimeMs = -1;
    int64_t lastChipLeaderId = -1;

    // The names of the hands while the board is dealt to its end, by relative seat.
    std::map<int, engine::RefPtr<engine::Node>> handScoreTexts;
};
