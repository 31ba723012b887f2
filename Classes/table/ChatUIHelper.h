#pragma once

#include "engine/nodes/Node.h"

#include <cstdint>
#include <string>
#include <vector>

// Creates the speech bubbles above the seats, and the emojis of the chat.
class ChatUIHelper {
public:
    // Returns the emojis that the player can send.
    static std::vector<int64_t> getAvailableChatEmojiIDs();
    // Returns whether an emoji from another player can be displayed.
    static bool isEmojiValid(int64_t emojiId);
    // Creates an emoji in the centre of its parent. `delay` is the seconds before its animation starts.
    static engine::RefPtr<engine::Node> getEmoji(int64_t emojiId, bool animate, float delay);
    // Translates a predefined phrase from any language into the player's. Returns other texts unchanged.
    static std::string inReadersLanguage(const std::string& line);
    // Create bubbles above the point, which remove themselves. Set the name only if the sender has no seat. Text stays
    // within the area, or on the screen if that's empty. If the area is to the left of the point, the bubble's tail
    // points to the right.
    static engine::RefPtr<engine::Node> getChatBubble(engine::Vec2 point, const std::string& text,
                                                      const std::string& name = "", engine::Rect area = {});
    static engine::RefPtr<engine::Node> getChatBubbleForEmoji(engine::Vec2 point, int64_t emojiId,
                                                              const std::string& name = "");

    static void addAnimationToChatBubble(engine::Node* bubble);
    static void addAnimationToEmojiBubble(engine::Node* bubble);
};
