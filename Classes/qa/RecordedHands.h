#pragma once

#include <string>

// Checks files of recorded hands, and prints the results to the standard output. Both functions return the program's
// exit code, and need neither a window nor a player.
class RecordedHands {
public:
    // Replays all usable hands, and lists the winners whose amount differs from the record. Returns 1 if there are any,
    // or if a hand didn't end. Skips the games that are named in FILE.skip, one per line.
    static int backTest(const std::string& file);
    // Reads the IRC poker database in a folder and prints how much of it can be used.
    static int countIRCHands(const std::string& folder);
};
