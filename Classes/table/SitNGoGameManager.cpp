#include "Classes/table/SitNGoGameManager.h"

#include "Classes/table/SitNGoLedger.h"

SitNGoGameManager::SitNGoGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                     ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : PokerGameManager(EGameId::SITNGO, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

std::unique_ptr<TableLedger> SitNGoGameManager::createLedger() const {
    return std::make_unique<SitNGoLedger>(describeVisit());
}
