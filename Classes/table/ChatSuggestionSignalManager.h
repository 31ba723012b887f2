#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// Signals for the moments of a game that have chat suggestions. Main thread only.
class ChatSuggestionSignalManager {
public:
    // One of these is emitted at the end of a round, depending on how it ended for the player.
    static Signal<void()> onBigPotWonAllFolded;
    static Signal<void()> onBigPotWonNotAllFolded;
    static Signal<void()> onBigPotLost;
    static Signal<void()> onAveragePotLost;
    static Signal<void()> onRoundEndUserWasFolded;

    // A player has sent a message or an emoji. suggestionId is -1 if it wasn't a suggestion.
    static Signal<void(const std::string& text, int64_t senderId, int64_t suggestionId)> onChatMessageFromServer;
    static Signal<void(int64_t emojiId, int64_t senderId, int64_t suggestionId)> onChatEmojiFromServer;
};
