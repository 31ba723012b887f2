/*
 * Looks up a game's entry in a map that is filled on first use, and returns null for games without
 * one.
 */
#include "Classes/shell/TableMaker.h"

#include "app_core/EGameId.h"

#include <map>

TableMaker* TableMaker::find(EGameId game) {
    static std::map<EGameId, TableMaker> makers{
        {EGameId::POKER, {}},     {EGameId::SITNGO, {}},  {EGameId::BLACKJACK, {}},
        {EGameId::TEENPATTI, {}}, {EGameId::CHAADAR, {}},
    };
    const auto found = makers.find(game);
    return found == makers.end() ? nullptr : &found->second;
}
