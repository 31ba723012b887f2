#pragma once

#include <cstdint>
#include <string>

// A ready-made line or emoji for one moment of a game.
struct ChatSuggestionItem {
    enum class EChatScenario : int32_t {
        // The player opened the panel himself.
        DEFAULT_OPTIONS = 1,
        BIG_POT_LOST = 2,
        BIG_POT_WON_ALL_FOLDED = 3,
        BIG_POT_WON_NOT_ALL_FOLDED = 4,
        AVERAGE_POT_LOST = 5,
        AVERAGE_POT_WON = 6,
        REPLY = 7,
    };

    // Tells the others which replies fit.
    int64_t suggestionId = -1;
    // -1 for a line.
    int64_t emojiId = -1;
    EChatScenario scenario = EChatScenario::DEFAULT_OPTIONS;
    std::string text;
};
