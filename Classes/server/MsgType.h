#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// The types of messages between clients and game servers. Never change the numbers. 14, 19, 20 and 25 are also valid,
// but have no name.
enum class MsgType : uint16_t {
    // Never sent. The client's own connection reports it if no server could be reached.
    vadCouldNotConnect = 9,
    // Never sent. The client's own connection reports it if it was lost for good.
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
    // Never sent. The client's own connection reports it if it was lost but can be restored.
    vadDisconnectedRetrying = 38,
    vadCardMoveAction = 50,
    vadConnectionClose = 51,
    vadReportAbuse = 60,
    vadChatEmoji = 61,
};

// The header of every message, in both directions.
struct vadClientToServerMsg {
    MsgType type{};
    // Length of the following body in bytes.
    uint16_t length = 0;
};
static_assert(sizeof(vadClientToServerMsg) == 4 && std::endian::native == std::endian::little);

// The connection is closed if a body is longer.
constexpr size_t maxBodyLength = 10000;

// The rules for one type of message.
struct MessageForm {
    enum ESender : uint8_t { CLIENT = 1, SERVER = 2, BOTH = CLIENT | SERVER };

    MsgType type;
    ESender sender;
    // If true, clients may only send it while they are in a room.
    bool needsRoom;
    // Returns whether the body can be read. Null if it isn't checked.
    bool (*isValidBody)(std::span<const uint8_t> body);
};

// Returns null if this side never sends such a message.
const MessageForm* findMessageForm(MsgType type, MessageForm::ESender sender);

// Returns the types of everything that a client's connection passes on: the messages of the server, and the three that
// the connection reports itself.
std::vector<MsgType> getTypesForClients();
