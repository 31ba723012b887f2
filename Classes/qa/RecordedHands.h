#pragma once

#include <string>

// What a developer asks about files of recorded hands, answered on the standard output. Both give the program's exit
// code, and need neither a window nor a player.
class RecordedHands {
public:
    // Plays every usable hand again and ends with those whose money went elsewhere than in the record; 1 when there are
    // any. Games that are named in FILE.skip, one in a line, are left out.
    static int backTest(const std::string& file);
    // Reads the IRC poker database in the folder and says how much of it can be used.
    static int countIRCHands(const std::string& folder);
};
