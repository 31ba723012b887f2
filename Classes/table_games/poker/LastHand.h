#pragma once

#include <memory>

class PokerGameState;
class VADClientListClass;
class VADGameStateClass;

// Keeps the last finished hand for the history button, and points at that button after the player's first hands.
class LastHand {
public:
    // Keeps the state if a hand has just ended, and the players who are at the table now. Call it for each state, even
    // if the table never shows it.
    void keepFinishedHand(const std::shared_ptr<VADGameStateClass>& booked,
                          const std::shared_ptr<const VADClientListClass>& clients);
    // Shows or hides the arrow at the history button. Call it in each frame.
    void updateHistoryPointer(float dt);
    // Opens the overview of the hand, if there is one.
    void show();

private:
    std::shared_ptr<PokerGameState> previousGameState;
    std::shared_ptr<const VADClientListClass> previousClientList;
    // True while the table shows the result of the hand that is stored in `previousGameState`.
    bool finishedHandKept = false;
    // Seconds for which the arrow at the history button is still shown.
    float historyPointerTimer = 0;
    bool historyPointerShown = false;
};
