/*
 * Turns the command line into an Options object by means of a table. readOptions goes through the
 * arguments from left to right, finds the row with the same name and lets that row's function
 * check and store the value. The first mistake ends the reading, and what was stored until then
 * stays in `options`, so they count only if true is returned. Repeating an option replaces its
 * earlier value, but --wallet adds an entry each time and --phone changes one answer at a time.
 */
#include "desktop/Options.h"

#include "cmake/Places.h"
#include "engine/files/Files.h"

namespace desktop {

namespace {

// One row for each option. help.txt explains them. An option without a value name is a switch and gets an empty string.
struct Row {
    const char* name;
    const char* value;
    bool (*take)(Options& options, const std::string& value);
};

constexpr Row rows[] = {
    {"--size", "WxH",
     [](Options& options, const std::string& value) {
         int width = 0;
         int height = 0;
         if (std::sscanf(value.c_str(), "%dx%d", &width, &height) != 2 || width < 320 || height < 200)
             return false;
         options.size = engine::Size{static_cast<float>(width), static_cast<float>(height)};
         return true;
     }},
    {"--data", "DIR",
     [](Options& options, const std::string& value) {
         options.data = value;
         return !value.empty();
     }},
    {"--offscreen", nullptr, [](Options& options, const std::string&) { return options.offscreen = true; }},
    {"--fast", nullptr, [](Options& options, const std::string&) { return options.fast = true; }},
    {"--no-backend", nullptr,
     [](Options& options, const std::string&) {
         // Returning the assigned value, as the other switches do, would report a mistake here,
         // since that value is false.
         options.backend = false;
         return true;
     }},
    {"--own-ports", nullptr, [](Options& options, const std::string&) { return options.ownPorts = true; }},
    {"--verbose", nullptr, [](Options& options, const std::string&) { return options.verbose = true; }},
    {"--edition", "N",
     [](Options& options, const std::string& value) {
         options.edition = std::atoi(value.c_str());
         // atoi returns 0 for text without a number, so "abc" fails this range check too.
         return options.edition >= 6 && options.edition <= 9;
     }},
    {"--turn", "N",
     [](Options& options, const std::string& value) {
         options.turn = std::atoi(value.c_str());
         return options.turn > 0;
     }},
    {"--wallet", "C:N",
     [](Options& options, const std::string& value) {
         const size_t colon = value.find(':');
         const ECurrency currency = ECurrency_fromString(value.substr(0, colon));
         // A name that doesn't survive the conversion to the enum and back is refused. Without a
         // colon, substr returns the whole text, hence the separate check.
         if (colon == std::string::npos || ECurrency_toString(currency) != value.substr(0, colon))
             return false;
         char* end = nullptr;
         const int64_t amount = std::strtoll(value.c_str() + colon + 1, &end, 10);
         options.wallet.emplace_back(currency, amount);
         // For the amount "500", `end` points to the closing null byte. For "5x" it stops at the
         // x, and with nothing after the colon it stays at the start, so both are refused.
         return *end == 0 && end != value.c_str() + colon + 1 && amount >= 0;
     }},
    {"--invited-by", "CODE",
     [](Options& options, const std::string& value) {
         options.invitedBy = value;
         return !value.empty();
     }},
    {"--phone", "W:A", [](Options& options, const std::string& value) { return options.phone.take(value); }},
    {"--table", "G:N[:V]",
     [](Options& options, const std::string& value) {
         int game = 0;
         long long chips = 0;
         int variation = 0;
         // The variation may be left out: "2:5000" gives two matches and leaves it at 0, while "2"
         // gives only one and is refused.
         if (std::sscanf(value.c_str(), "%d:%lld:%d", &game, &chips, &variation) < 2 || chips < 1)
             return false;
         options.table = EGameId{game};
         options.tableChips = chips;
         options.tableVariation = EGameVariation{variation};
         return true;
     }},
    {"--walk", "FILE",
     [](Options& options, const std::string& value) {
         options.walk = value;
         return !value.empty();
     }},
#if QA_BUILD
    {"--qa", nullptr, [](Options& options, const std::string&) { return options.qa = true; }},
    {"--admin", "CODE",
     [](Options& options, const std::string& value) {
         options.adminCode = value;
         return !value.empty();
     }},
    {"--clients", "N",
     [](Options& options, const std::string& value) {
         options.testClients = std::atoi(value.c_str());
         return options.testClients > 0;
     }},
    {"--backtest", "FILE",
     [](Options& options, const std::string& value) {
         options.backtest = value;
         return !value.empty();
     }},
    {"--irc", "DIR",
     [](Options& options, const std::string& value) {
         options.ircFolder = value;
         return !value.empty();
     }},
#endif
};

void printHelp() {
    std::fputs(engine::files::readText(inSource("/desktop/help.txt")).c_str(), stdout);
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
        // `known` is tested first, since `row` may point past the end of the table. `++i` skips
        // the value, so that the loop doesn't take it for the next option.
        if (!known || !row->take(options, row->value ? argv[++i] : "")) {
            std::fprintf(stderr, "Unknown option, or its value is missing or invalid: %s\n", name.c_str());
            printHelp();
            exitCode = 2;
            return false;
        }
    }
    return true;
}

} // namespace desktop
