#include "Classes/table/ChaadarGameManager.h"

// The game's states cannot be read from messages yet: such a table never shows one.

ChaadarGameManager::ChaadarGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                       ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : GameManager(EGameId::CHAADAR, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr ChaadarGameManager::deserializeGameStateFromServer(const uint8_t*) const {
    return nullptr;
}

EGameId ChaadarGameManager::getGameId() const {
    return EGameId::CHAADAR;
}
