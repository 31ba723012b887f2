#include "Classes/table/TeenPattiGameManager.h"

// The game's states cannot be read from messages yet: such a table never shows one.

TeenPattiGameManager::TeenPattiGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                           ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD,
                                           BaseHUDLayer* gameHUD)
    : GameManager(EGameId::TEENPATTI, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr TeenPattiGameManager::deserializeGameStateFromServer(const uint8_t*) const {
    return nullptr;
}

EGameId TeenPattiGameManager::getGameId() const {
    return EGameId::TEENPATTI;
}
