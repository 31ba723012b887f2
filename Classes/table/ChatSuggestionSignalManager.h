#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// The moments of a game at which a ready-made line fits. Main thread only.
class ChatSuggestionSignalManager {
public:
    // How the round ended for the player.
    static Signal<void()> onBigPotWonAllFolded;
    static Signal<void()> onBigPotWonNotAllFolded;
    static Signal<void()> onBigPotLost;
    static Signal<void()> onAveragePotLost;
    static Signal<void()> onRoundEndUserWasFolded;

    // What somebody said: the line or emoji, who, and the id of the suggestion that he chose, -1 for none.
    static Signal<void(const std::string& text, int64_t senderId, int64_t suggestionId)> onChatMessageFromServer;
    static Signal<void(int64_t emojiId, int64_t senderId, int64_t suggestionId)> onChatEmojiFromServer;
};
