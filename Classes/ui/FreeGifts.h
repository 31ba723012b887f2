#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// Tells players who have run out of chips or gems where to get free ones. Classes/shell fills the list of gifts at
// launch, since it knows the features that give them. Main thread only.
class FreeGifts {
public:
    struct Row {
        // The name of the lobby's icon that the player taps to get the gifts, or empty if there is none.
        const char* icon;
        ECurrency currency;
        // The text that says that the gifts are available.
        const char* words;
        // Returns the seconds until the next gifts, 0 if some are available now, or -1 if it isn't known.
        int64_t (*secondsLeft)();
    };

    static void fill(std::vector<Row> rows);
    // Returns the icon's name from the first row that has gifts in this currency now, or an empty string.
    static std::string findIcon(ECurrency currency);
    // Returns a text in the player's language that says where the gifts are available or when the next ones come, or an
    // empty text if neither is known.
    static std::string describe(ECurrency currency);
    // Shows the text from describe() in the popup's text node "free_note", if it has one.
    static void describeOn(engine::Node* popup, ECurrency currency);
};
