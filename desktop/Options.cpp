#include "desktop/Options.h"

namespace desktop {

namespace {

// One row for each option. An option without a value name is a switch and gets an empty text.
struct Row {
    const char* name;
    const char* value;
    const char* help;
    bool (*take)(Options& options, const std::string& value);
};

constexpr Row rows[] = {
    {"--size", "WxH", "the window's size in pixels",
     [](Options& options, const std::string& value) {
         int width = 0;
         int height = 0;
         if (std::sscanf(value.c_str(), "%dx%d", &width, &height) != 2 || width < 320 || height < 200)
             return false;
         options.size = {static_cast<float>(width), static_cast<float>(height)};
         return true;
     }},
    {"--data", "DIR", "where the player's data lies",
     [](Options& options, const std::string& value) {
         options.data = value;
         return !value.empty();
     }},
    {"--offscreen", nullptr, "draw without a window",
     [](Options& options, const std::string&) { return options.offscreen = true; }},
    {"--fast", nullptr, "time runs as fast as the frames do",
     [](Options& options, const std::string&) { return options.fast = true; }},
    {"--no-backend", nullptr, "play without the game's server",
     [](Options& options, const std::string&) {
         options.backend = false;
         return true;
     }},
    {"--own-ports", nullptr, "listen where no other copy does, as tests do",
     [](Options& options, const std::string&) { return options.ownPorts = true; }},
    {"--verbose", nullptr, "print what else goes to marigold.log in the data folder",
     [](Options& options, const std::string&) { return options.verbose = true; }},
    {"--edition", "N", "6 and 8 poker, 7 Blackjack, 9 Teen Patti",
     [](Options& options, const std::string& value) {
         options.edition = std::atoi(value.c_str());
         return options.edition >= 6 && options.edition <= 9;
     }},
    {"--turn", "N", "turn N of every event and offer, for a new player's data",
     [](Options& options, const std::string& value) {
         options.turn = std::atoi(value.c_str());
         return options.turn > 0;
     }},
    {"--wallet", "C:N", "have N of a currency (COIN, GEMS, XP, ...) in the lobby; may be repeated",
     [](Options& options, const std::string& value) {
         const size_t colon = value.find(':');
         const ECurrency currency = ECurrency_fromString(value.substr(0, colon));
         if (colon == std::string::npos || ECurrency_toString(currency) != value.substr(0, colon))
             return false;
         char* end = nullptr;
         const int64_t amount = std::strtoll(value.c_str() + colon + 1, &end, 10);
         options.wallet.emplace_back(currency, amount);
         return *end == 0 && end != value.c_str() + colon + 1 && amount >= 0;
     }},
    {"--invited-by", "CODE", "begin as somebody whom the player of that code has invited, for a new player's data",
     [](Options& options, const std::string& value) {
         options.invitedBy = value;
         return !value.empty();
     }},
    {"--phone", "W:A",
     "let the phone say consent:yes, notifications:ask, or an age signal as age:SUPERVISED, for a new player's data; "
     "may be repeated",
     [](Options& options, const std::string& value) { return options.phone.take(value); }},
    {"--table", "G:N[:V]",
     "sit down at a table of game G (10 poker, 15 Sit-and-Go, 100 Blackjack, 300 Teen Patti, 700 Chaadar) with N "
     "chips; V is the variation, for instance 7 for total blind",
     [](Options& options, const std::string& value) {
         int game = 0;
         long long chips = 0;
         int variation = 0;
         if (std::sscanf(value.c_str(), "%d:%lld:%d", &game, &chips, &variation) < 2 || chips < 1)
             return false;
         options.table = EGameId{game};
         options.tableChips = chips;
         options.tableVariation = EGameVariation{variation};
         return true;
     }},
    {"--walk", "FILE", "play the steps of a text file, as a new player unless --data is given",
     [](Options& options, const std::string& value) {
         options.walk = value;
         return !value.empty();
     }},
#if QA_BUILD
    {"--qa", nullptr, "open the panel for testers with the lobby's settings",
     [](Options& options, const std::string&) { return options.qa = true; }},
    {"--admin", "CODE", "let CODE open the admin console: five taps on the lobby's buy button, seven on the wheel",
     [](Options& options, const std::string& value) {
         options.adminCode = value;
         return !value.empty();
     }},
    {"--clients", "N", "send N automatic players to the online poker tables",
     [](Options& options, const std::string& value) {
         options.testClients = std::atoi(value.c_str());
         return options.testClients > 0;
     }},
    {"--backtest", "FILE", "play recorded poker hands again, compare what was won, and end",
     [](Options& options, const std::string& value) {
         options.backtest = value;
         return !value.empty();
     }},
    {"--irc", "DIR", "read an IRC poker database, say how much of it can be used, and end",
     [](Options& options, const std::string& value) {
         options.ircFolder = value;
         return !value.empty();
     }},
#endif
};

void printHelp() {
    for (const Row& row : rows)
        std::printf("  %-12s %-5s %s\n", row.name, row.value ? row.value : "", row.help);
}

} // namespace

bool readOptions(int argc, char** argv, Options& options, int& exitCode) {
    exitCode = 0;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--help") {
            printHelp();
            return false;
        }
        const auto row = std::find_if(std::begin(rows), std::end(rows), [&](const Row& r) { return name == r.name; });
        const bool known = row != std::end(rows) && (!row->value || i + 1 < argc);
        if (!known || !row->take(options, row->value ? argv[++i] : "")) {
            std::fprintf(stderr, "Not understood: %s\n", name.c_str());
            printHelp();
            exitCode = 2;
            return false;
        }
    }
    return true;
}

} // namespace desktop
