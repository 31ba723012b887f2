#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// Where chips and gems wait that cost nothing, for whoever has run out of them. The shell fills the table, which knows
// the rooms that give them. Main thread only.
class FreeGifts {
public:
    struct Row {
        // What the player taps for them in the lobby: an icon's name in its scene files. Empty when there is none.
        const char* icon;
        ECurrency currency;
        // That some wait there.
        const char* words;
        // Until the next ones: 0 when they wait, -1 when none are known.
        int64_t (*secondsLeft)();
    };

    static void fill(std::vector<Row> rows);
    // The icon of the first place where some wait now, or empty.
    static std::string findIcon(ECurrency currency);
    // Where they wait, or when the next ones come, in the player's language. Empty when neither is known.
    static std::string describe(ECurrency currency);
    // The same on a popup that has a text "free_note".
    static void describeOn(engine::Node* popup, ECurrency currency);
};
