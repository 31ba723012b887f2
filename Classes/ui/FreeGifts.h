#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// Free chips and gems, for players who have run out of them. The shell fills the table, since it knows the features
// that give them. Main thread only.
class FreeGifts {
public:
    struct Row {
        // The lobby's icon that the player taps to get them, by its name in the scene files. Empty if there is none.
        const char* icon;
        ECurrency currency;
        // The message that they are available.
        const char* words;
        // Returns the seconds until the next ones, 0 if they are available now, or -1 if none are known.
        int64_t (*secondsLeft)();
    };

    static void fill(std::vector<Row> rows);
    // Returns the icon of the first row whose gifts are available now, or an empty text.
    static std::string findIcon(ECurrency currency);
    // Returns a text in the player's language that says where they are available or when the next ones come. The text
    // is empty if neither is known.
    static std::string describe(ECurrency currency);
    // Shows that text on a popup that has a text node "free_note".
    static void describeOn(engine::Node* popup, ECurrency currency);
};
