#include "Classes/table/PokerGameManager.h"

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "Classes/table/PokerLedger.h"
#include "Classes/table/ReadGameState.h"

PokerGameManager::PokerGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                   ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : PokerGameManager(EGameId::POKER, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

PokerGameManager::PokerGameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                   ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : GameManager(game, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr PokerGameManager::deserializeGameStateFromServer(const uint8_t* body) const {
    return readGameState<PokerGameState, FBSPokerGameState>(body, 4, 100, 10, 10, 10);
}

EGameId PokerGameManager::getGameId() const {
    return EGameId::POKER;
}

std::unique_ptr<TableLedger> PokerGameManager::createLedger() const {
    return std::make_unique<PokerLedger>(describeVisit());
}
