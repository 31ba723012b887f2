/*
 * Pairs each table game with the card layer, HUD and manager that TableSceneOf combines, so that
 * SceneManager can check whether a game has tables and then create one.
 */
#include "Classes/shell/TableSceneOf.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table/ChaadarGameManager.h"
#include "Classes/table/PokerGameManager.h"
#include "Classes/table/SitNGoGameManager.h"
#include "Classes/table/TeenPattiGameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "Classes/table_games/chaadar/ChaadarCardLayer.h"
#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "Classes/table_games/poker/SitNGoCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "app_core/settings/EGameId.h"

#include <map>

TableScene::Maker* TableScene::makerFor(EGameId game) {
    // Static, so that the returned pointers stay valid after the call. It isn't const, because a
    // caller may assign another maker through the pointer, and later calls then return that one.
    // Poker and SITNGO share a HUD class but differ in cards and manager.
    static std::map<EGameId, Maker> makers{
        {EGameId::POKER, TableSceneOf<PokerCardLayer, PokerHUDLayer, PokerGameManager>::make},
        {EGameId::SITNGO, TableSceneOf<SitNGoCardLayer, PokerHUDLayer, SitNGoGameManager>::make},
        {EGameId::BLACKJACK, TableSceneOf<BlackJackCardLayer, BlackJackHUDLayer, BlackJackGameManager>::make},
        {EGameId::TEENPATTI, TableSceneOf<TeenPattiCardLayer, TeenPattiHUDLayer, TeenPattiGameManager>::make},
        {EGameId::CHAADAR, TableSceneOf<ChaadarCardLayer, ChaadarHUDLayer, ChaadarGameManager>::make},
    };
    const auto found = makers.find(game);
    // SceneManager::canBuild() relies on null to refuse a game.
    return found == makers.end() ? nullptr : &found->second;
}
