#pragma once

#include "Classes/cards/VADGameStateClass.h"

// One question of Zeviv Udazo: five cards on the table and two hands, 1 on the left and 2 on the right, of which one is
// better.
class PokerBlitzGameState : public VADGameStateClass {
public:
    PokerBlitzGameState();
    static std::shared_ptr<PokerBlitzGameState> create();

    // A new question. Ties are dealt anew.
    void initalizeGameState();
    void initializeAllHands();
    virtual void add5CardsToTable();
    void distribute2Each();
    void updateScoreHands();
    // Its id tells the hand. Null for a tie.
    std::shared_ptr<VADHandClass> getWinningScoreHand() const;
    bool isCardPartOfWinningHand(int32_t cardId) const;
    static std::string getStatusText(const std::shared_ptr<VADHandClass>& hand);

    // Seconds with which the clock started last.
    int64_t currentGameTime = 0;
};
