#pragma once

#include "Classes/table/GameManager.h"

// The player's side of a Blackjack table.
class BlackJackGameManager : public GameManager {
public:
    BlackJackGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                         CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    StatePtr deserializeGameStateFromServer(const uint8_t* body) const override;
    // Keeps a bet, a deal, a decision of the turn or an answer to the insurance that the server has not heard of yet.
    void mergeLocalChangesInGameState(const StatePtr& previous, const StatePtr& current) const override;
    EGameId getGameId() const override;

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
};
