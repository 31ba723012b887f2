#include "Classes/table/SitNGoGameManager.h"

SitNGoGameManager::SitNGoGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                     ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : PokerGameManager(EGameId::SITNGO, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}
