#pragma once

#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"
#include "desktop/PhoneAnswers.h"
#include "desktop/StartingWallet.h"
#include "engine/core/Size.h"

#include <string>

namespace desktop {

// What the command line asks for.
struct Options {
    engine::Size size{1266, 585};
    std::string data; // empty: the usual folder, or a new player's for a walk
    std::string walk;
    bool offscreen = false;
    bool fast = false;
    bool backend = true;
    bool ownPorts = false;
    bool verbose = false;
    int edition = 0; // 0: the usual one
    int turn = 0;    // of every list of events and offers; 0 follows the date
    StartingWallet::Balances wallet;
    std::string invitedBy; // the code of a player
    PhoneAnswers phone;
    // Where to sit down at once, and with how many chips; nowhere without a game.
    EGameId table = EGameId::INVALID;
    int64_t tableChips = 0;
    EGameVariation tableVariation = EGameVariation::NONE;
    // For testers. Only builds with their tools know the options.
    bool qa = false;
    std::string adminCode; // empty: no admin console
    int testClients = 0;
    std::string backtest;  // a file of recorded hands
    std::string ircFolder; // an IRC poker database
};

// False after a mistake or --help, with the text printed; the program then ends with `exitCode`.
bool readOptions(int argc, char** argv, Options& options, int& exitCode);

} // namespace desktop
