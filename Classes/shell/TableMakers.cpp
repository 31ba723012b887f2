#include "Classes/shell/TableSceneOf.h"
#include "Classes/table/PokerGameManager.h"
#include "Classes/table/SitNGoGameManager.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "Classes/table_games/poker/SitNGoCardLayer.h"
#include "app_core/EGameId.h"

#include <map>

TableScene::Maker* TableScene::makerFor(EGameId game) {
    // A game that is built gets TableSceneOf<its card layer, its HUD, its controller>::make here.
    static std::map<EGameId, Maker> makers{
        {EGameId::POKER, TableSceneOf<PokerCardLayer, PokerHUDLayer, PokerGameManager>::make},
        {EGameId::SITNGO, TableSceneOf<SitNGoCardLayer, PokerHUDLayer, SitNGoGameManager>::make},
        {EGameId::BLACKJACK, {}},
        {EGameId::TEENPATTI, {}},
        {EGameId::CHAADAR, {}},
    };
    const auto found = makers.find(game);
    return found == makers.end() ? nullptr : &found->second;
}
