#pragma once

#include "Classes/table/GameManager.h"

// The client side of a Texas Hold'em table.
class PokerGameManager : public GameManager {
public:
    PokerGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                     CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    StatePtr deserializeGameStateFromServer(const uint8_t* body) const override;
    EGameId getGameId() const override;

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
    PokerGameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                     ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);
};
