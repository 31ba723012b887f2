#pragma once

#include "Classes/table/GameManager.h"

// The client side of a Blackjack table.
class BlackJackGameManager : public GameManager {
public:
    BlackJackGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                         CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    StatePtr deserializeGameStateFromServer(const uint8_t* body) const override;
    // Keeps the player's bet, deal, move or insurance decision if the server hasn't processed it yet.
    void mergeLocalChangesInGameState(const StatePtr& previous, const StatePtr& current) const override;
    EGameId getGameId() const override;

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
};
