#include "Classes/table/ChaadarGameManager.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/ChaadarLedger.h"
#include "Classes/table/ReadGameState.h"

ChaadarGameManager::ChaadarGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                       ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : GameManager(EGameId::CHAADAR, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr ChaadarGameManager::deserializeGameStateFromServer(const uint8_t* body) const {
    return readGameState<ChaadarGameState, FBSChaadarGameState>(body, 4, 100, 10, 10, 10);
}

EGameId ChaadarGameManager::getGameId() const {
    return EGameId::CHAADAR;
}

std::unique_ptr<TableLedger> ChaadarGameManager::createLedger() const {
    return std::make_unique<ChaadarLedger>(describeVisit());
}
