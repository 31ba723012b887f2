/*
 * Plugs Teen Patti into GameManager through three overrides, which say how server states are read,
 * which game this is and which ledger is used; it holds no data of its own.
 */
#pragma once

#include "Classes/table/GameManager.h"

// The client side of a Teen Patti table.
class TeenPattiGameManager : public GameManager {
public:
    TeenPattiGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                         CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    StatePtr deserializeGameStateFromServer(const uint8_t* body) const override;
    EGameId getGameId() const override;

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
};
