#pragma once

#include "Classes/table/TableView.h"
#include "engine/core/Rect.h"

#include <optional>
#include <string>
#include <vector>

class InGameGift;
class ProfilePicSprite;
class TableSeats;
class ZvLayer;

// What players send each other at a table: chat lines, emojis, likes and gifts. They start at the sender's seat.
class TableMessages {
public:
    TableMessages(ZvLayer& tableLayer, TableView& tableView, TableSeats& seats);

    void onChatMessageFromServer(const std::string& text, int64_t senderId);
    void onChatEmojiFromServer(int64_t emojiId, int64_t senderId);
    void onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds);
    // Shows a gift that flies from the sender to the receiver, or to everybody if `receiverId` is -1.
    void onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId);

private:
    // Where a player's messages and gifts start to fly. Messages show the name, which is empty if the screen already
    // shows who the sender is. Chat lines stay within the area, see TableView::getChatArea.
    struct Sender {
        engine::Vec2 point;
        std::string name;
        engine::Rect area{};
    };
    // Returns where this player's messages start, or nothing before the first state.
    std::optional<Sender> findSender(int64_t senderId);
    void showGiftMoveAnimation(const InGameGift& gift, engine::Vec2 from, const ProfilePicSprite& receiver);

    ZvLayer& layer;
    TableView& view;
    TableSeats& tableSeats;
};
