#pragma once

#include "Classes/cards/VADGameStateClass.h"

// One question in Zeviv Udazo: five cards on the table and two hands, of which the player has to find the better one.
// Hand 1 is on the left, hand 2 on the right.
class PokerBlitzGameState : public VADGameStateClass {
public:
    PokerBlitzGameState();
    static std::shared_ptr<PokerBlitzGameState> create();

    // Deals a new question. If the hands tie, deals again.
    void initalizeGameState();
    void initializeAllHands();
    virtual void add5CardsToTable();
    void distribute2Each();
    void updateScoreHands();
    // Returns the better hand, whose id is 1 or 2, or null for a tie.
    std::shared_ptr<VADHandClass> getWinningScoreHand() const;
    bool isCardPartOfWinningHand(int32_t cardId) const;
    static std::string getStatusText(const std::shared_ptr<VADHandClass>& hand);

    // Seconds that the clock showed when it was last started.
    int64_t currentGameTime = 0;
};
