#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <span>

// The messages between clients and game servers. The numbers are fixed; 14, 19, 20 and 25 exist without a name.
enum class MsgType : uint16_t {
    // Made by the client's own connection, never sent: no server could be reached, connection lost for good.
    vadCouldNotConnect = 9,
    vadDisconnected = 10,
    vadPing = 11,
    rfbclientidentity = 12,
    vadGameState = 13,
    vadBetAction = 16,
    vadBuyInMoney = 17,
    vadJoinRoomRequestReply = 21,
    vadClientList = 23,
    vadChatMessage = 24,
    vadInGameGift = 26,
    vadUsersRoomStatsRequest = 27,
    vadUsersRoomStats = 28,
    vadBankruptcyNotice = 29,
    vadForwardBetAction = 30,
    vadLikeGame = 32,
    vadFriendRequest = 33,
    vadFriendRequestAccept = 34,
    vadRoomRank = 35,
    vadHandshake = 37,
    // Made by the client's own connection, never sent: connection lost, it is worth coming back.
    vadDisconnectedRetrying = 38,
    vadCardMoveAction = 50,
    vadConnectionClose = 51,
    vadReportAbuse = 60,
    vadChatEmoji = 61,
};

// Stands before every body, in both directions.
struct vadClientToServerMsg {
    MsgType type{};
    // Bytes of the body that follows.
    uint16_t length = 0;
};
static_assert(sizeof(vadClientToServerMsg) == 4 && std::endian::native == std::endian::little);

// A longer body ends the connection.
constexpr size_t maxBodyLength = 10000;

// What is fixed for a message besides its number.
struct MessageForm {
    enum ESender : uint8_t { CLIENT = 1, SERVER = 2, BOTH = CLIENT | SERVER };

    MsgType type;
    ESender sender;
    // A client has to be in a room to send it.
    bool needsRoom;
    // Whether the body can be read. Null where it is not looked at.
    bool (*isValidBody)(std::span<const uint8_t> body);
};

// Null when this side never sends such a message.
const MessageForm* findMessageForm(MsgType type, MessageForm::ESender sender);
