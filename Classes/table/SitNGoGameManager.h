#pragma once

#include "Classes/table/PokerGameManager.h"

// The client side of a Sit-and-Go table. It plays poker, but has its own game id.
class SitNGoGameManager : public PokerGameManager {
public:
    SitNGoGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                      CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
};
