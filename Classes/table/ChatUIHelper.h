#pragma once

#include "engine/nodes/Node.h"

#include <cstdint>
#include <string>
#include <vector>

// The speech bubbles over the seats, and the emojis of the chat.
class ChatUIHelper {
public:
    // What the player can send.
    static std::vector<int64_t> getAvailableChatEmojiIDs();
    // What he may get.
    static bool isEmojiValid(int64_t emojiId);
    // Lies in the middle of its parent. The delay, in seconds, is for one that moves.
    static engine::RefPtr<engine::Node> getEmoji(int64_t emojiId, bool animate, float delay);
    // A phrase of the game that was sent in any language; what somebody typed stays as it is.
    static std::string inReadersLanguage(const std::string& line);
    // Stand above the point, and go by themselves. The name is for a sender whom no seat shows.
    static engine::RefPtr<engine::Node> getChatBubble(engine::Vec2 point, const std::string& text,
                                                      const std::string& name = "");
    static engine::RefPtr<engine::Node> getChatBubbleForEmoji(engine::Vec2 point, int64_t emojiId,
                                                              const std::string& name = "");

    static void addAnimationToChatBubble(engine::Node* bubble);
    static void addAnimationToEmojiBubble(engine::Node* bubble);
};
