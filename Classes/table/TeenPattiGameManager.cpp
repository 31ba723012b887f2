/*
 * Supplies the Teen Patti parts of the general GameManager: it turns the bytes of a server message
 * into a TeenPattiGameState and builds a TeenPattiLedger from the description of the player's
 * visit.
 */
#include "Classes/table/TeenPattiGameManager.h"

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/table/ReadGameState.h"
#include "Classes/table/TeenPattiLedger.h"

TeenPattiGameManager::TeenPattiGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                           ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD,
                                           BaseHUDLayer* gameHUD)
    : GameManager(EGameId::TEENPATTI, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr TeenPattiGameManager::deserializeGameStateFromServer(const uint8_t* body) const {
    return readGameState<TeenPattiGameState, FBSTeenPattiGameState>(body, 4, 1, 1, 1, 1, 1, 1, 1);
}

EGameId TeenPattiGameManager::getGameId() const {
    // Must stay the same id that the constructor passes to GameManager.
    return EGameId::TEENPATTI;
}

std::unique_ptr<TableLedger> TeenPattiGameManager::createLedger() const {
    return std::make_unique<TeenPattiLedger>(describeVisit());
}
