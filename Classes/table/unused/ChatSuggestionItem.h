#pragma once

#include <cstdint>
#include <string>

// A suggested message or emoji for a certain moment of the game.
struct ChatSuggestionItem {
    enum class EChatScenario : int32_t {
        // The player has opened the panel with the suggestions.
        DEFAULT_OPTIONS = 1,
        BIG_POT_LOST = 2,
        BIG_POT_WON_ALL_FOLDED = 3,
        BIG_POT_WON_NOT_ALL_FOLDED = 4,
        AVERAGE_POT_LOST = 5,
        AVERAGE_POT_WON = 6,
        REPLY = 7,
    };

    // Sent with the message, so that the others get suggestions for a reply.
    int64_t suggestionId = -1;
    // -1 for a text message.
    int64_t emojiId = -1;
    EChatScenario scenario = EChatScenario::DEFAULT_OPTIONS;
    std::string text;
};
