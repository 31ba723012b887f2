#pragma once

#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"
#include "desktop/PhoneAnswers.h"
#include "desktop/StartingWallet.h"
#include "engine/core/Size.h"

#include <optional>
#include <string>

namespace desktop {

// The options of the command line.
struct Options {
    std::optional<engine::Size> size; // if not set, as the player closed the window
    std::string data; // the player's data folder; if empty, the usual one, or a temporary one for a walk
    std::string walk;
    bool offscreen = false;
    bool fast = false;
    bool backend = true;
    bool ownPorts = false;
    bool verbose = false;
    int edition = 0; // 0: the usual one
    int turn = 0;    // fixed turn of all events and offers; 0: the one that the date selects
    StartingWallet::Balances wallet;
    std::string invitedBy; // another player's referral code
    PhoneAnswers phone;
    // The table at which the player sits down after loading, and their chips. Without a game they start in the lobby.
    EGameId table = EGameId::INVALID;
    int64_t tableChips = 0;
    EGameVariation tableVariation = EGameVariation::NONE;
    // Options for testers, available only in builds with the testers' tools.
    bool qa = false;
    std::string adminCode; // empty: no admin console
    int testClients = 0;
    std::string backtest;  // a file of recorded hands
    std::string ircFolder; // a folder with the IRC poker database, a collection of recorded hands
};

// Returns false after a mistake or --help. The help is printed, and the program must end with `exitCode`.
bool readOptions(int argc, char** argv, Options& options, int& exitCode);

} // namespace desktop
