#include "Classes/shell/TableScene.h"

#include "app_core/EGameId.h"

#include <map>

TableScene::Maker* TableScene::makerFor(EGameId game) {
    // A game that is built gets TableSceneOf<its card layer, its HUD, its controller>::make here.
    static std::map<EGameId, Maker> makers{
        {EGameId::POKER, {}},     {EGameId::SITNGO, {}},  {EGameId::BLACKJACK, {}},
        {EGameId::TEENPATTI, {}}, {EGameId::CHAADAR, {}},
    };
    const auto found = makers.find(game);
    return found == makers.end() ? nullptr : &found->second;
}
