/*
 * Runs the poker classes on the general table rig. The constructor registers the card layer, HUD
 * layer and game manager for both the poker table and the tournament before it joins one of them.
 * Tests then show moments and read the menu as a string.
 */
#pragma once

#include "Classes/table/SitNGoGameManager.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "Classes/table_games/poker/SitNGoCardLayer.h"
#include "tests/table/PokerStates.h"
#include "tests/table_games/GameTableRig.h"

// A poker table or a tournament as the player sees it, with a server that the test controls.
class PokerRig : public GameTableRig {
public:
    explicit PokerRig(EGameId game = EGameId::POKER, Options options = {}) : GameTableRig(std::move(options)) {
        use<PokerCardLayer, PokerHUDLayer, PokerGameManager>(EGameId::POKER);
        use<SitNGoCardLayer, PokerHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
        join(game);
    }

    using GameTableRig::show;
    void show(const PokerMoment& moment) { show(moment.state()); }

    // The cast isn't checked, so it relies on the layers registered in the constructor.
    static PokerHUDLayer& hud() { return *static_cast<PokerHUDLayer*>(scenes().getGameHUDLayer()); }
    static PokerCardLayer& cards() { return *static_cast<PokerCardLayer*>(scenes().getCardLayer()); }

    std::string menu() const {
        return shown({"fold", "check", "call", "raise", "confirm", "allin", "forward_fold", "forward_check_fold",
                      "forward_check", "forward_call", "forward_callany", "forward_allin"});
    }
};
