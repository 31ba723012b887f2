#pragma once

#include "Classes/table/PokerGameManager.h"

// The player's side of a tournament table: poker under another number.
class SitNGoGameManager : public PokerGameManager {
public:
    SitNGoGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                      CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

protected:
    std::unique_ptr<TableLedger> createLedger() const override;
};
